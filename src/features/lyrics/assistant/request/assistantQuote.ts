import { serverTime } from "../../../../lib/dates";
import { withUnit } from "../../../../lib/money";
import { formatNumber, positiveNumber } from "../../../../lib/numbers";
import { text } from "../../../../lib/text";
import { firstPresent, type Values } from "../../../../lib/values";
import type { OrderDescription } from "../../../../services/orderDescription";
import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import { quoteEnd } from "../../../ai/shared/quoteEnd";
import { DIRECT_REVIEW_POLICY } from "../../engine";
import { type AssistantInput, DIALECT, instructionsOf, styleModeOf } from "./assistantInput";
import { TEXT_CONTRACT } from "./assistantOffer";
import { lyricsDescription } from "./lyricsDescription";

const TRANSPORT = "sealed-v1";

export type AssistantQuoteRequest = ReturnType<typeof assistantQuoteRequest>;

export function assistantQuoteRequest(input: AssistantInput) {
  return {
    paymentMethod: input.paymentMethod,
    qualityTier: input.qualityTier,
    reviewPolicy: DIRECT_REVIEW_POLICY,
    ...(input.composition && { styleMode: styleModeOf(input) }),
    lyrics: input.lyrics,
    dialect: DIALECT,
    userInstructions: text(instructionsOf(input)),
    textContractVersion: TEXT_CONTRACT,
    assistantMode: "lyrics",
    audioRequested: false,
    quoteTransport: TRANSPORT,
  };
}

/** A price that can be confirmed. */
export interface AssistantQuote {
  quoteId: string;
  /** Sent back to the server unchanged. */
  quoteToken: string;
  qualityTier: MusicQualityTier;
  /** The price that is shown. The server never charges more. */
  price: number;
  inPoints: boolean;
  /** The server charges exactly `price`. */
  isFinal: boolean;
  /** ISO time. */
  expiresAt: string;
  /** See `quoteEnd`; 0 if the server sent no time, as such a price can't be confirmed. */
  endsAt: number;
  /** The input that the price was calculated for. */
  inputSignature: string;
  /** What the price is for. */
  ordered: OrderDescription;
}

const QUOTE_ID = /^maq_[0-9a-f]{32}$/i;
/** Four parts: the token's version, the digits of the quote's id, 16 characters, and the encrypted content. */
const QUOTE_TOKEN = /^[\w.~-]{5}\.([0-9a-f]{32})\.[\w-]{16}\.([\w-]{24,})$/;
const MAX_SEAL_LENGTH = 65_536;

function isTokenOf(quoteId: string, token: unknown): token is string {
  const [, digits, seal = ""] = typeof token === "string" ? (QUOTE_TOKEN.exec(token) ?? []) : [];
  return digits === quoteId.slice(4) && seal.length <= MAX_SEAL_LENGTH;
}

/** Throws a text for the user if the reply isn't a price for the request. */
export function readAssistantQuote(
  reply: Values,
  request: AssistantQuoteRequest,
  inputSignature: string,
): AssistantQuote {
  const { qualityTier, styleMode } = request;
  if (reply.reviewPolicy !== DIRECT_REVIEW_POLICY) {
    throw new Error("خدمة المساعد تنتظر تحديث عقد المراجعة. لم يُحجز أي مبلغ.");
  }
  if (styleMode && reply.styleMode !== styleMode) {
    throw new Error("خدمة تحسين كلمات التأليف تنتظر تحديث الخادم. لم يُحجز أي مبلغ.");
  }
  // A price without a tier is for the cheaper one.
  if ((reply.qualityTier || "economy") !== qualityTier) {
    throw new Error("اختلف مستوى المساعد عن عرض السعر المعتمد. حدّث الخدمة قبل التأكيد.");
  }
  const { quoteId, quoteToken, quoteTransport, maxChargeYER, paymentAmount, expiresAt } = reply;
  const price = positiveNumber(firstPresent(paymentAmount, maxChargeYER));
  if (
    !positiveNumber(maxChargeYER) ||
    !price ||
    typeof quoteId !== "string" ||
    !QUOTE_ID.test(quoteId) ||
    quoteTransport !== TRANSPORT ||
    !isTokenOf(quoteId, quoteToken)
  ) {
    throw new Error("لم يصل سقف حجز معتمد من الخادم.");
  }
  return {
    quoteId,
    quoteToken,
    qualityTier,
    price,
    inPoints: reply.currency === "MPT" || reply.fixedPointCharge === true,
    isFinal: reply.fixedCharge === true || reply.fixedPointCharge === true,
    expiresAt: text(expiresAt),
    endsAt: serverTime(expiresAt) > 0 ? quoteEnd(expiresAt) : 0,
    inputSignature,
    ordered: lyricsDescription(request),
  };
}

export const quotePriceText = ({ price, inPoints }: Pick<AssistantQuote, "price" | "inPoints">): string =>
  withUnit(formatNumber(price, 3), inPoints ? "نقطة" : "ر.ي");

/** An order's id has the digits of its quote's id. */
export const orderIdOf = ({ quoteId }: Pick<AssistantQuote, "quoteId">): string => `ma_${quoteId.slice(4)}`;
