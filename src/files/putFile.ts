import { text } from "../lib/text";
import { asRecord } from "../lib/values";
import { acceptsAddress } from "../platform/buildSettings";
import { uploadFile, type UploadOptions, type UploadResult } from "../platform/files";

const METHODS: readonly UploadOptions["method"][] = ["PUT", "POST", "PATCH"];

interface PutOptions {
  /** From the server; PUT by default. */
  method?: unknown;
  headers: Record<string, string>;
}

/**
 * Uploads a file to a link that the server issued for it. The link itself gives access, so the app's signed headers are
 * not sent. Read a header of the reply with `mediaResponseHeader`, which ignores the case of its name.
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

/** The headers that the link requires. The file's type is added if they have no `Content-Type` in any letter case. */
export function uploadHeaders(mimeType: string, asked: unknown): Record<string, string> {
  const headers = Object.entries(asRecord(asked)).map(([name, value]) => [name, text(value)] as const);
  const namesType = headers.some(([name]) => name.toLowerCase() === "content-type");
  return { ...(!namesType && { "Content-Type": mimeType }), ...Object.fromEntries(headers) };
}
