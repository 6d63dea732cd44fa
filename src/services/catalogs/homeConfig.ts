import { webAddress } from "../../lib/addresses";
import { isFresh } from "../../lib/dates";
import { positiveNumber } from "../../lib/numbers";
import { createSingleFlight } from "../../lib/singleFlight";
import { text } from "../../lib/text";
import { asList, asRecord, firstNonEmpty, firstPresent, parseJson, type Values } from "../../lib/values";
import { acceptsAddress } from "../../platform/buildSettings";
import type { KeyValueStore } from "../../platform/storageTypes";
import type { RequestOperation } from "../replies";
import { captureOwner } from "../session/owner";
import { getAuthSessionOwnerEpoch } from "../session/secureSession";
import { readCachedCopy, writeCachedCopy } from "../stored";

const MEMORY_LIFETIME_MS = 15 * 60 * 1000;
const STORED_LIFETIME_MS = 6 * 60 * 60 * 1000;

const MAX_ADDRESS_LENGTH = 1800;
const MAX_BANNER_ITEMS = 8;

/** One picture or video of the home banner. Its addresses are ones that the app may load from, or empty. */
export interface BannerMediaItem {
  id: string;
  key: string;
  url: string;
  /** Videos only. */
  posterUrl: string;
  linkUrl: string;
  type: "image" | "video";
  mimeType: string;
  width: number;
  height: number;
  duration: number;
}

/** The home banner and the server's switches, with every other field that the server sent. */
export interface HomeConfig {
  /** This and the switches below: as the server sent them, numbers or booleans. */
  banner_active: unknown;
  banner_text: string;
  banner_img: string;
  /** As the server sent it; no address check was made. */
  banner_link: string;
  banner_media: BannerMediaItem[];
  banner_media_version: string;
  telecom_active: unknown;
  ym_active: unknown;
  you_active: unknown;
  sabafon_active: unknown;
  way_active: unknown;
  y4g_active: unknown;
  north_enabled: unknown;
  north_exchange_rate: unknown;
  updated_at: string;
  [field: string]: unknown;
}

/** Several screens ask at the same time. */
const singleFlight = createSingleFlight();
const currentOwner = () => String(getAuthSessionOwnerEpoch());

let held: { cachedAt: number; data: HomeConfig } | null = null;

/** The stored copy stays and serves the next call. */
export function resetHomeConfigState(): void {
  held = null;
}

/**
 * The server's configuration, or a recent copy unless `force` is set. If the request fails, returns the copy in memory,
 * or null.
 */
export async function getHomeConfig(
  request: RequestOperation,
  storage: KeyValueStore,
  storageKey: string,
  force = false,
): Promise<HomeConfig | null> {
  if (!force) {
    // The reply to a running request is newer than any copy. After a sign-in, a copy may be the last account's.
    await singleFlight.hasEnded(currentOwner());
    if (held && isFresh(held.cachedAt, MEMORY_LIFETIME_MS)) return held.data;
    const stored = await readCachedCopy(storageKey, storage);
    if (stored?.data && isFresh(stored.cachedAt, STORED_LIFETIME_MS)) {
      held = { cachedAt: stored.cachedAt, data: normalizeHomeConfig(asRecord(stored.data)) };
      return held.data;
    }
  }

  const now = Date.now();
  const isSameOwner = captureOwner();
  return singleFlight(currentOwner(), async () => {
    const reply = await request("/api/home/config", {}, "GET");
    // The next account may belong to the other region.
    if (!isSameOwner()) return null;
    if (!reply.success && Number(reply.RC) !== 1) return held?.data ?? null;
    const fresh = { cachedAt: now, data: normalizeHomeConfig(reply) };
    held = fresh;
    await writeCachedCopy(storageKey, fresh, storage);
    return fresh.data;
  });
}

function normalizeHomeConfig(reply: Values): HomeConfig {
  const shown = (value: unknown) => String(value || "");
  const setting = (...values: unknown[]) => firstPresent(...values, 0);
  return {
    ...reply,
    banner_active: setting(reply.banner_active),
    banner_text: shown(reply.banner_text),
    banner_img: normalizeBannerImageUrl(reply.banner_img),
    banner_link: shown(reply.banner_link),
    banner_media: normalizeBannerMedia(firstPresent(reply.banner_media, reply.banner_media_manifest)),
    banner_media_version: shown(reply.banner_media_version),
    telecom_active: setting(reply.telecom_active),
    ym_active: setting(reply.ym_active),
    you_active: setting(reply.you_active),
    sabafon_active: setting(reply.sabafon_active),
    way_active: setting(reply.way_active),
    y4g_active: setting(reply.y4g_active),
    north_enabled: setting(reply.north_enabled, reply.northEnabled),
    north_exchange_rate:
      firstPresent(reply.north_exchange_rate, reply.northExchangeRate, reply.north_rate) ?? null,
    updated_at: shown(reply.updated_at) || new Date().toISOString(),
  };
}

export function normalizeBannerImageUrl(value: unknown): string {
  const address = webAddress(value, MAX_ADDRESS_LENGTH, ["https:", "http:"]);
  return acceptsAddress(address) ? address : "";
}

export function normalizeBannerMedia(value: unknown): BannerMediaItem[] {
  return asList(typeof value === "string" ? parseJson(value) : value)
    .slice(0, MAX_BANNER_ITEMS)
    .map((entry) => readBannerItem(asRecord(entry)))
    .filter((item) => item !== null);
}

function readBannerItem(entry: Values): BannerMediaItem | null {
  const url = normalizeBannerImageUrl(entry.url);
  const type = text(entry.type).toLowerCase();
  if (!url || (type !== "image" && type !== "video")) return null;
  const key = text(entry.key);
  return {
    id: String(firstNonEmpty(entry.id, key, url)),
    key,
    url,
    posterUrl:
      type === "video" ? normalizeBannerImageUrl(firstNonEmpty(entry.posterUrl, entry.poster_url)) : "",
    linkUrl: normalizeBannerImageUrl(firstNonEmpty(entry.linkUrl, entry.link_url)),
    type,
    mimeType: text(firstNonEmpty(entry.mimeType, entry.mime_type)),
    width: positiveNumber(entry.width),
    height: positiveNumber(entry.height),
    duration: positiveNumber(entry.duration),
  };
}
