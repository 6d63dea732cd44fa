import { text } from "../lib/text";
import { asRecord } from "../lib/values";
import { acceptsAddress } from "../platform/buildSettings";

/** A picture or video that the server names by address. */
export interface RemoteMediaItem {
  /** The remote address; empty if the app doesn't load from it. */
  url: string;
  type: "image" | "video";
  id: string;
  /** The item's key in the cache. If it is empty, the address is the key. */
  key: string;
  mimeType: string;
}

const EXTENSION_BY_MIME: Readonly<Record<string, string>> = {
  "image/jpeg": "jpg",
  "image/jpg": "jpg",
  "image/png": "png",
  "image/webp": "webp",
  "image/gif": "gif",
  "video/mp4": "mp4",
  "video/quicktime": "mov",
  "video/webm": "webm",
};

/** The caller's other fields are kept as they are. */
export function readRemoteMediaItem<Item extends object>(item: Item): Item & RemoteMediaItem {
  const fields = asRecord(item);
  const address = text(fields.url || fields.imageUrl || fields.image_url);
  return {
    ...item,
    url: acceptsAddress(address) ? address : "",
    type: text(fields.type).toLowerCase() === "video" ? "video" : "image",
    id: text(fields.id || fields.key || address),
    key: text(fields.key),
    mimeType: text(fields.mimeType || fields.mime_type),
  };
}

export function cleanMediaScope(scope: string): string {
  const cleaned = scope
    .trim()
    .replace(/[^A-Za-z0-9._-]/g, "-")
    .slice(0, 80);
  // "." and ".." would name another folder than the scope's own.
  return /^\.*$/.test(cleaned) ? "media" : cleaned;
}

export function mediaEntryKey(scope: string, item: RemoteMediaItem): string {
  return `${scope}:${item.key || item.url}`;
}

/** 32-bit FNV-1a over the UTF-16 code units, as 8 hexadecimal digits. */
export function mediaNameHash(source: string): string {
  let hash = 2166136261;
  for (let index = 0; index < source.length; index += 1) {
    hash = Math.imul(hash ^ source.charCodeAt(index), 16777619);
  }
  return (hash >>> 0).toString(16).padStart(8, "0");
}

function itemExtension({ mimeType, url, type }: RemoteMediaItem): string {
  const byMime = EXTENSION_BY_MIME[mimeType.toLowerCase()];
  const fromAddress = /\.([A-Za-z0-9]{2,8})(?=[?#]|$)/.exec(url)?.[1]?.toLowerCase();
  return byMime ?? fromAddress ?? (type === "video" ? "mp4" : "jpg");
}

export function mediaFileName(scope: string, item: RemoteMediaItem): string {
  return `${mediaNameHash(`${mediaEntryKey(scope, item)}:${item.url}`)}.${itemExtension(item)}`;
}
