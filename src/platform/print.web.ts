import { CACHE, createFolder, writeFile } from "./web/fileStore";

/** Stores the web page under the name of a PDF file. The share panel opens it as a page to print. */
export async function printToPdf(html: string, { landscape = false } = {}): Promise<string> {
  const folder = `${CACHE}print/`;
  await createFolder(folder);
  const uri = `${folder}${crypto.randomUUID()}.pdf`;
  const pageSize = `<style>@page { size: A4 ${landscape ? "landscape" : "portrait"}; }</style>`;
  await writeFile(uri, new Blob([html, pageSize], { type: "text/html;charset=utf-8" }));
  return uri;
}
