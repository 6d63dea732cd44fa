import { text } from "../lib/text";
import { asRecord } from "../lib/values";
import { acceptsAddress } from "../platform/buildSettings";
import { uploadFile, type UploadOptions, type UploadResult } from "../platform/files";

const METHODS: readonly UploadOptions["method"][] = ["PUT", "POST", "PATCH"];

interface PutOptions {
  /** As the server named it; PUT when it named none. */
  method?: unknown;
  headers: Record<string, string>;
}

/**
 * Sends a file as it is to a link that the server issued for it. Such a link is its own permission: the app's signed
 * headers never go there. Read a reply's header with `mediaResponseHeader`, which minds no letter case.
 */
export async function putFile(
  link: string,
  uri: string,
  { method, headers }: PutOptions,
): Promise<UploadResult> {
  if (!acceptsAddress(link)) throw new Error("ADDRESS_NOT_ACCEPTED");
  const named = text(method).toUpperCase();
  return uploadFile(link, uri, { method: METHODS.find((known) => known === named) ?? "PUT", headers });
}

/** The file's type and the headers that the link asks for, whose own type holds, however it writes the name. */
export function uploadHeaders(mimeType: string, asked: unknown): Record<string, string> {
  const headers = Object.entries(asRecord(asked)).map(([name, value]) => [name, text(value)] as const);
  const namesType = headers.some(([name]) => name.toLowerCase() === "content-type");
  return { ...(!namesType && { "Content-Type": mimeType }), ...Object.fromEntries(headers) };
}
