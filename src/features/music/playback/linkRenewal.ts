import { serverTime } from "../../../lib/dates";
import { text } from "../../../lib/text";
import { acceptsAddress } from "../../../platform/buildSettings";
import { isDone, type ReplyEnvelope } from "../../../services/replies";
import type { AiPlaybackLinks } from "../../ai/shared/playback/audioPlayback";
import { getHistoryItems, type MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";

/** What a list hands to the player with a track or a recording. */
export interface MusicPlaybackSource extends AiPlaybackLinks {
  /** When the server stops honouring the link. */
  playbackExpiresAt?: unknown;
  /** Of a finished track. */
  generatedOrderId?: string;
  generatedAudioId?: string;
  /** Of an uploaded recording. */
  originalOrderId?: string;
  originalUploadId?: string;
}

/** How a finished track is named to the player, which may have to ask for a newer link. */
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
  /** Asks for the one order with all it came to. */
  lookup: (body: { orderId: string; limit: 1; includeProcessing: true }) => Promise<ReplyEnvelope>;
  /** The same person is still signed in. */
  isCurrent?: () => boolean;
  now?: () => number;
}

interface Renewal {
  /** Both empty texts unless the source can be renewed. */
  orderId: string;
  partId: string;
  own: Links;
  /** Finds the links in the order; null when it no longer has any. */
  read: (order: MusicOrder) => Links | null;
}

interface RenewalRules {
  failure: string;
  mostKept: number;
  renewalOf: (source: MusicPlaybackSource) => Renewal | null;
}

/** A link that runs out sooner than this would break off while it plays. */
const SHORTEST_LIFE_MS = 30_000;

/** Links of finished tracks. */
export const createMusicGeneratedResolver = (options: ResolverOptions) =>
  createResolver(options, {
    failure: "تعذّر تحديث رابط تشغيل الأغنية. حاول مجددًا.",
    mostKept: 40,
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
          return linksOf(track.url, track.downloadUrl, track.playbackExpiresAt);
        },
      };
    },
  });

/** Links of the recordings that the person uploaded. */
export const createMusicOriginalResolver = (options: ResolverOptions) =>
  createResolver(options, {
    failure: "تعذّر تجديد رابط التسجيل. حاول تشغيله مجددًا.",
    mostKept: 50,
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

/** A recording's link is only taken as it is. */
const asWritten = (link: unknown) => (typeof link === "string" && /^https?:\/\//.test(link) ? link : "");

const linksOf = (streamUrl: unknown, downloadUrl: unknown, playbackExpiresAt: unknown): Links => ({
  streamUrl: text(streamUrl),
  downloadUrl: text(downloadUrl) || text(streamUrl),
  playbackExpiresAt,
});

/** Gives links that still work: those it renewed before, the source's own, or new ones from the server. */
function createResolver(
  { lookup, isCurrent = () => true, now = Date.now }: ResolverOptions,
  { failure, mostKept, renewalOf }: RenewalRules,
) {
  /** The oldest first. */
  const renewed = new Map<string, Links>();
  const lookups = new Map<string, Promise<Links>>();

  const isLasting = (links: Links | undefined): links is Links =>
    links !== undefined &&
    acceptsAddress(links.streamUrl) &&
    serverTime(links.playbackExpiresAt) > now() + SHORTEST_LIFE_MS;

  async function renew({ orderId, read }: Renewal, key: string): Promise<Links> {
    const reply = await lookup({ orderId, limit: 1, includeProcessing: true });
    const order = getHistoryItems(reply).find((item) => item.orderId === orderId);
    const links = isDone(reply) && order ? read(order) : null;
    // It has just been made, whatever the phone's clock says of its end.
    if (!isCurrent() || !links || !acceptsAddress(links.streamUrl)) throw new Error(failure);
    const [oldest] = renewed.keys();
    if (oldest !== undefined && !renewed.has(key) && renewed.size >= mostKept) renewed.delete(oldest);
    renewed.set(key, links);
    return links;
  }

  /** `hasRunOut`: the last links turned out to be good no longer, whatever the phone's clock says. */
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
