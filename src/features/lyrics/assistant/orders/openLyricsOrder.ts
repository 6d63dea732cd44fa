import { serverTime } from "../../../../lib/dates";
import { singleSpaced, text } from "../../../../lib/text";
import { type OpenOrder, type OrderSummary, readOpenOrders } from "../../../../services/openOrders";
import type { OrderDescription } from "../../../../services/orderDescription";
import type { PaidServiceName } from "../../../../services/paidServices";
import { correctedNow } from "../../../../services/serverClock";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { SentOrder } from "./orderReference";

/** An order for better lyrics. `quote` is missing if the account's other phone has placed it. */
export interface LyricsRequest {
  originalLyrics: string;
  quote?: { quoteId: string; quoteToken: string };
  /** ISO time. Until then the server may still create the order. */
  authorizationExpiresAt?: string;
}

export type OpenLyricsOrder = OpenOrder<LyricsRequest>;

export const LYRICS_SERVICE: PaidServiceName = "lyrics";

const BEGINNING_LENGTH = 40;

/** Lyrics are recognised by their first words. */
export const lyricsSummary = (
  lyrics: string,
  price: string,
  description: OrderDescription = { words: [lyrics], choices: [], files: [] },
): OrderSummary => ({
  what: `تحسين الكلمات «${singleSpaced(lyrics).slice(0, BEGINNING_LENGTH)}»`,
  price,
  description,
});

export const readOpenLyricsOrders = (scope: AccountScope): Promise<OpenLyricsOrder[]> =>
  readOpenOrders(scope, LYRICS_SERVICE);

/** The order as the studio shows it before the server has said more about it. */
export function shownAs({ id, request, sentAt }: OpenLyricsOrder): SentOrder {
  const { originalLyrics, authorizationExpiresAt } = request;
  return {
    orderId: id,
    status: "processing",
    createdAt: new Date(sentAt).toISOString(),
    sentAt,
    originalLyrics,
    authorizationExpiresAt,
  };
}

/** An order that the server has listed, maybe from the account's other phone. */
export function listedAsOpen({ orderId, originalLyrics, createdAt }: SentOrder): OpenLyricsOrder {
  const lyrics = text(originalLyrics);
  return {
    id: orderId,
    service: LYRICS_SERVICE,
    subject: "",
    request: { originalLyrics: lyrics },
    summary: lyricsSummary(lyrics, ""),
    quote: "",
    sentAt: serverTime(createdAt) || correctedNow().getTime(),
    isPending: true,
  };
}
