import { isWebPage } from "../platform/http";

type Headers = Readonly<Record<string, string>>;

export const NO_VALID_FILE = "لم يصل ملف صالح. حدّث النتيجة وأعد المحاولة.";

class MediaResponseError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

/** The server has replied, and would reply the same to another try. */
export const isServerRefusal = (error: unknown): boolean => error instanceof MediaResponseError;

export function refuseWebPage(contentType: string): void {
  if (isWebPage(contentType)) throw new MediaResponseError("MEDIA_WEB_PAGE", NO_VALID_FILE);
}

/** The link has expired. Another one to the same file may still work. */
export const hasLinkRunOut = (error: unknown): boolean =>
  error instanceof MediaResponseError && error.code === "MEDIA_LINK_EXPIRED";

/** The header's value, in whatever letter case its name is; empty if there is none. */
export function mediaResponseHeader(headers: Headers, name: string): string {
  const wanted = name.toLowerCase();
  const header = Object.entries(headers).find(([key]) => key.toLowerCase() === wanted);
  return String(header?.[1] ?? "").trim();
}

function coversWholeFile(contentRange: string, size: number): boolean {
  const range = /^bytes 0-(\d+)\/(\d+)$/i.exec(contentRange);
  return range !== null && Number(range[1]) + 1 === Number(range[2]) && Number(range[2]) === size;
}

/** Fails unless the response is a whole, usable file of `size` bytes; `announcedSize` is what the transfer promised. */
export function assertCompleteMediaResponse(
  response: { status: number; headers: Headers },
  size: number,
  announcedSize?: number,
): void {
  const { status, headers } = response;
  if (status === 401 || status === 403) {
    throw new MediaResponseError(
      "MEDIA_LINK_EXPIRED",
      "تعذّر الوصول إلى رابط النتيجة. حدّث سجل النتائج ثم حاول مجددًا.",
    );
  }
  if (status !== 200 && status !== 206) {
    throw new MediaResponseError("MEDIA_HTTP_FAILED", NO_VALID_FILE);
  }
  if (status === 206 && !coversWholeFile(mediaResponseHeader(headers, "content-range"), size)) {
    throw new MediaResponseError(
      "MEDIA_PARTIAL_RESPONSE",
      "وصل جزء فقط من الملف. أعد تحميل النتيجة عند استقرار الاتصال.",
    );
  }

  // An encoded body is unpacked on arrival, so its length says nothing about the file's.
  const encoding = mediaResponseHeader(headers, "content-encoding").toLowerCase();
  if (encoding && encoding !== "identity") return;
  const promisedSizes = [Number(mediaResponseHeader(headers, "content-length")), announcedSize ?? 0];
  if (promisedSizes.some((promised) => promised > 0 && promised !== size)) {
    throw new MediaResponseError(
      "MEDIA_INCOMPLETE",
      "لم يكتمل تحميل الملف. أعد المحاولة عند استقرار الاتصال.",
    );
  }
}
