import { serverTime } from "../../../lib/dates";
import { text } from "../../../lib/text";
import { acceptsAddress } from "../../../platform/buildSettings";
import { isDone, type ReplyEnvelope } from "../../../services/replies";
import type { AiPlaybackLinks } from "../../ai/shared/playback/audioPlayback";
import { getHistoryItems, type MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";

/** The links of a track or a recording, and what is needed to renew them. */
export interface MusicPlaybackSource extends AiPlaybackLinks {
  /** When the link expires. */
  playbackExpiresAt?: unknown;
  /** For a finished track. */
  generatedOrderId?: string;
  generatedAudioId?: string;
  /** For an uploaded recording. */
  originalOrderId?: string;
  originalUploadId?: string;
}

/** Returns a finished track's links for the player, which may have to renew them. */
export const trackSource = (
  generatedOrderId: string,
  { id, url, downloadUrl, playbackExpiresAt }: Pick<MusicTrack, "id"> & Partial<MusicTrack>,
): MusicPlaybackSource => ({
  streamUrl: url,
  downloadUrl: downloadUrl || url,
  playbackExpiresAt,
  generatedOrderId,
  generatedAudioId: id,
});

interface Links {
  streamUrl: string;
  downloadUrl: string;
  playbackExpiresAt: unknown;
}

export interface ResolverOptions {
  /** Loads one order with its tracks and uploads. */
  lookup: (body: { orderId: string; limit: 1; includeProcessing: true }) => Promise<ReplyEnvelope>;
  /** The same account is still signed in. */
  isCurrent?: () => boolean;
  now?: () => number;
}

interface Renewal {
  orderId: string;
  partId: string;
  own: Links;
  /** Returns the links in the order, or null if it has none. */
  read: (order: MusicOrder) => Links | null;
}

interface RenewalRules {
  failure: string;
  maxKept: number;
  renewalOf: (source: MusicPlaybackSource) => Renewal | null;
}

/** A link that expires sooner could end while it is being played. */
const MIN_LIFETIME_MS = 30_000;

/** Renews the links of finished tracks. */
export const createMusicGeneratedResolver = (options: ResolverOptions) =>
  createResolver(options, {
    failure: "تعذّر تحديث رابط تشغيل الأغنية. حاول مجددًا.",
    maxKept: 40,
    renewalOf(source) {
      const orderId = text(source.generatedOrderId);
      const partId = text(source.generatedAudioId);
      if (!orderId || !partId) return null;
      return {
        orderId,
        partId,
        own: linksOf(source.streamUrl, source.downloadUrl, source.playbackExpiresAt),
        read({ status, mediaExpired, tracks }) {
          const track = tracks.find(({ id }) => id === partId);
          if (status !== "completed" || mediaExpired || !track) return null;
          return linksOf(track.streamUrl || track.url, track.downloadUrl, track.playbackExpiresAt);
        },
      };
    },
  });

/** Renews the links of uploaded recordings. */
export const createMusicOriginalResolver = (options: ResolverOptions) =>
  createResolver(options, {
    failure: "تعذّر تجديد رابط التسجيل. حاول تشغيله مجددًا.",
    maxKept: 50,
    renewalOf({ originalOrderId: orderId, originalUploadId: partId = "", streamUrl, playbackExpiresAt }) {
      if (!orderId) return null;
      return {
        orderId,
        partId,
        own: linksOf(asWritten(streamUrl), "", playbackExpiresAt),
        read({ originalUpload: upload }) {
          if (!upload || (partId && upload.id !== partId)) return null;
          return linksOf(asWritten(upload.url), "", upload.playbackExpiresAt);
        },
      };
    },
  });

/** A recording's link is used unchanged, or not at all. */
const asWritten = (link: unknown) => (typeof link === "string" && /^https?:\/\//.test(link) ? link : "");

const linksOf = (streamUrl: unknown, downloadUrl: unknown, playbackExpiresAt: unknown): Links => ({
  streamUrl: text(streamUrl),
  downloadUrl: text(downloadUrl) || text(streamUrl),
  playbackExpiresAt,
});

/** Returns a function that finds valid links: renewed ones, the source's own, or new ones from the server. */
function createResolver(
  { lookup, isCurrent = () => true, now = Date.now }: ResolverOptions,
  { failure, maxKept, renewalOf }: RenewalRules,
) {
  /** Oldest first. */
  const renewed = new Map<string, Links>();
  const lookups = new Map<string, Promise<Links>>();

  const isLasting = (links: Links | undefined): links is Links =>
    links !== undefined &&
    acceptsAddress(links.streamUrl) &&
    serverTime(links.playbackExpiresAt) > now() + MIN_LIFETIME_MS;

  async function renew({ orderId, read }: Renewal, key: string): Promise<Links> {
    const reply = await lookup({ orderId, limit: 1, includeProcessing: true });
    const order = getHistoryItems(reply).find((item) => item.orderId === orderId);
    const links = isDone(reply) && order ? read(order) : null;
    // The link is new, so its expiry isn't checked: the phone's clock may be wrong.
    if (!isCurrent() || !links || !acceptsAddress(links.streamUrl)) throw new Error(failure);
    const [oldest] = renewed.keys();
    if (oldest !== undefined && !renewed.has(key) && renewed.size >= maxKept) renewed.delete(oldest);
    renewed.set(key, links);
    return links;
  }

  /** `hasRunOut`: the last links have turned out to be expired, even if the phone's clock says otherwise. */
  return async (source: MusicPlaybackSource, hasRunOut = false): Promise<AiPlaybackLinks> => {
    const renewal = isCurrent() ? renewalOf(source) : null;
    if (!renewal) throw new Error(failure);
    const key = JSON.stringify([renewal.orderId, renewal.partId]);
    const known = [renewed.get(key), renewal.own].find(isLasting);
    if (known && !hasRunOut) return withoutTime(known);

    const running = lookups.get(key);
    const flight = running ?? renew(renewal, key).finally(() => lookups.delete(key));
    lookups.set(key, flight);
    return withoutTime(
      await flight.catch(() => {
        throw new Error(failure);
      }),
    );
  };
}

const withoutTime = ({ streamUrl, downloadUrl }: Links): AiPlaybackLinks => ({ streamUrl, downloadUrl });
