const MIME_BY_EXTENSION: Readonly<Record<string, string>> = {
  mp3: "audio/mpeg",
  wav: "audio/wav",
  m4a: "audio/mp4",
  aac: "audio/aac",
  ogg: "audio/ogg",
  flac: "audio/flac",
  mp4: "video/mp4",
  webm: "video/webm",
  png: "image/png",
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  webp: "image/webp",
};

const EXTENSION_BY_MIME: Readonly<Record<string, string>> = {
  ...Object.fromEntries(Object.entries(MIME_BY_EXTENSION).map(([extension, mime]) => [mime, extension])),
  "image/jpeg": "jpg",
  "audio/x-wav": "wav",
};

const MEDIA_ENDING = new RegExp(`\\.(${Object.keys(MIME_BY_EXTENSION).join("|")})$`, "i");

/** The media extension that a file name or address ends in, lower-case, else the fallback. */
export function mediaExtension(nameOrAddress: string, fallback = "mp3"): string {
  const path = nameOrAddress.split(/[?#]/, 1)[0] ?? "";
  return MEDIA_ENDING.exec(path)?.[1]?.toLowerCase() ?? fallback;
}

export function mediaMime(extension: string): string {
  return MIME_BY_EXTENSION[extension] ?? "application/octet-stream";
}

/** A MIME type without its parameters, as the tables write it. */
export function mainMimeType(mimeType: string): string {
  return (mimeType.split(";", 1)[0] ?? "").trim().toLowerCase();
}

export function extensionForMime(mimeType: string, fallback: string): string {
  return EXTENSION_BY_MIME[mainMimeType(mimeType)] ?? fallback;
}

/** Characters that aren't allowed in file names. Letters of every script are allowed. */
export const UNFIT_IN_NAME = /[^\p{L}\p{M}\p{N}._-]+/gu;

/** A file name to save under. */
export function safeMediaName(name: string | undefined, extension = "mp3"): string {
  const base = (name || "Sarvo")
    .replace(/\.[A-Za-z0-9]{2,5}$/, "")
    .replace(UNFIT_IN_NAME, "_")
    .replace(/^\.+/, "")
    .slice(0, 80);
  return `${base || "Sarvo"}.${extension.replace(/[^A-Za-z0-9]/g, "").toLowerCase() || "bin"}`;
}
