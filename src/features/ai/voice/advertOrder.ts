import { publicMediaError } from "../../../files/publicMediaError";
import { createTemporaryFileUri, hasContent } from "../../../files/workingFiles";
import { askInAlert } from "../../../frame/askInAlert";
import { type Outcome, payOnce } from "../../../frame/payOnce";
import { isSameWork } from "../../../frame/sameOrder";
import { rialsText } from "../../../lib/money";
import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord, firstPresent, isRecord } from "../../../lib/values";
import { writeBase64 } from "../../../platform/files";
import { API } from "../../../services/api";
import type { AiVoiceAdAudio } from "../../../services/endpoints/voiceAds";
import { closeShownOrder, type OpenOrder, type OrderSummary } from "../../../services/openOrders";
import { describeRequest, type OrderDescription } from "../../../services/orderDescription";
import { orderState } from "../../../services/orderState";
import type { PaidServiceName } from "../../../services/paidServices";
import { refusalReason, replyText, withRefusal } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { aiResultDirectory, persistVoiceResult } from "../shared/library/aiResultFiles";
import type { AiResultRecord } from "../shared/library/aiResultRepository";
import type { AiResultLibrary } from "../shared/library/useAiResultLibrary";
import { orderName, shortened } from "../shared/orderName";
import { AI_VOICE_VOICES, countVoiceChars, type AiVoiceCode } from "./voiceRules";

/** What is ordered. */
export interface AdvertWords {
  text: string;
  voiceCode: AiVoiceCode;
}

export interface AiVoiceAdRecord extends AiResultRecord {
  title: string;
  /** In rials. */
  price: number;
  chars: number;
  /** The entry is stored before the advert is paid. Only a finished one has a file. */
  pending: boolean;
  words?: AdvertWords;
  /** Why the server refused the request, although the advert may be paid. */
  refusal?: string;
  orderId?: string;
  fileName?: string;
  contentType?: string;
}

interface AdvertOrder {
  words: AdvertWords;
  /** In rials. */
  price: number;
}

interface Buyer {
  scope: AccountScope;
  library: Pick<AiResultLibrary, "reload" | "rememberOrder" | "remember" | "remove">;
  isStillHere: () => boolean;
  /** Returns false if the agent couldn't see it. */
  show: (outcome: AdvertOutcome) => boolean;
  /** Called with the order that is being sent, maybe that of an earlier customer. */
  onSending?: (order: OpenOrder) => void;
  /** Called with the received share of the audio, 0 to 1. */
  onProgress?: (share: number) => void;
}

/** Tells the agent something about an order. */
export interface AdvertNotice {
  /** Empty if nothing was ordered. */
  orderId: string;
  /** Names the order. */
  ordered?: OrderSummary;
  text: string;
  /** The server has accepted the order, so the notice reports no failure. */
  isAccepted?: boolean;
}

/** An order's outcome as the agent sees it. The text is empty if the advert itself says everything. */
export interface AdvertOutcome extends AdvertNotice {
  advert?: AiVoiceAdRecord;
  /** Closes a refused order if the agent reads the notice later. */
  close?: () => Promise<void>;
}

export const ADVERT_SERVICE: PaidServiceName = "advert";
/** Of the script, in the question before it is paid. Adverts often begin with the same greeting. */
const MAX_SHOWN_CHARS = 140;
const NO_PRICE = "تعذر احتساب السعر.";
const NO_SPACE =
  "الإعلان جاهز ومدفوع، لكن لا مساحة له في الهاتف. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها، ثم أعد الطلب نفسه واضغط «متابعة السابق»، ولن تدفع مرة أخرى.";
const NOT_KEPT = "النتيجة جاهزة. احفظها على هاتفك؛ تعذر تحديث مكتبة النتائج.";
export const UNCONFIRMED = "تعذر تأكيد النتيجة. راجع سجل العمليات قبل إعادة الإنشاء.";

const ACCEPTED =
  "استلم الخادم الطلب وما زال يجهز الإعلان. أعد الطلب نفسه بعد قليل واضغط «متابعة السابق» لاستلامه، ولن تدفع مرة أخرى.";

const describeAdvert = (words: AdvertWords): OrderDescription =>
  describeRequest(words, {
    text: (script) => ({ words: [script] }),
    voiceCode: (code) => ({ choices: [voiceTitle(code)] }),
  });

export const summaryOf = (words: AdvertWords, price = 0): OrderSummary => ({
  what: orderName("إعلان صوتي", words.text),
  price: price ? rialsText(price, 0) : "",
  description: describeAdvert(words),
});

export const isSameAdvert = (one: AdvertWords, other: AdvertWords): boolean =>
  isSameWork(describeAdvert(one), describeAdvert(other));

/** In rials, above 0. */
export async function askPrice(words: AdvertWords): Promise<number> {
  const reply = await API.quoteAiVoiceAd(words);
  const price = Number(
    firstPresent(reply.price, reply.amount, asRecord(reply.data).price, asRecord(reply.quote).price, 0),
  );
  if (reply.success === true && Number.isFinite(price) && price > 0) return price;
  throw new Error(publicMediaError(text(reply.error) || NO_PRICE, "تعذر احتساب السعر. تحقق من الاتصال."));
}

export function confirmPrice(advert: AdvertWords, price: number): Promise<boolean> {
  // The form may still have the last customer's text or voice.
  const { words, choices } = describeAdvert(advert);
  const texts = words.map((script) => `«${shortened(script, MAX_SHOWN_CHARS)}»`);
  const details = [...choices, `${countVoiceChars(advert.text)} حرف`, rialsText(price, 0)].join(" · ");
  const message = [...texts, details].join("\n");
  return askInAlert("تأكيد إنشاء الإعلان", message, [
    { text: "إلغاء", style: "cancel", answer: false },
    { text: "إنشاء", answer: true },
  ]);
}

const voiceTitle = (voiceCode: AiVoiceCode): string =>
  AI_VOICE_VOICES.find(({ code }) => code === voiceCode)?.title ?? "إعلان صوتي";

/** Pays for the advert and brings its audio to the phone. */
export async function payForAdvert(
  words: AdvertWords,
  price: number,
  { scope, library, isStillHere, show, onSending, onProgress }: Buyer,
): Promise<void> {
  async function showOutcome(outcome: Outcome<AdvertOrder>): Promise<boolean> {
    if (outcome.kind === "unsent") return show({ orderId: "", text: outcome.reason });
    const { kind, reply, order, isResumed } = outcome;
    const about = { orderId: order.id, ordered: order.summary };
    // If an order was resumed while its first request was still running, either reply can bring the advert.
    const kept = await findKept(library, order.id);
    // The resumed order has shown the advert that it brought.
    if (kept) return isResumed && show({ ...about, text: "", advert: kept });
    switch (kind) {
      case "done": {
        const { advert, isKept } = await storeAudio(
          scope,
          entryOf(order),
          reply as unknown as AiVoiceAdAudio,
        );
        const isStored =
          advert !== null && isKept && (await library.remember(advert).then(Boolean, () => false));
        if (advert && isStored) return show({ ...about, text: "", advert });
        // The same order brings the audio again without another payment.
        show(advert ? { ...about, text: NOT_KEPT, advert } : { ...about, text: NO_SPACE });
        return false;
      }
      case "refused":
        await library.remove(order.id).catch(() => undefined);
        return show({
          ...about,
          text: replyText(reply, UNCONFIRMED),
          close: () => closeShownOrder(scope, order.id),
        });
      case "pending":
      case "open": {
        if (orderState(reply) === "pending") return show({ ...about, text: ACCEPTED, isAccepted: true });
        // The advert is paid, but its audio did not arrive.
        if (reply.orderId) return show({ ...about, text: replyText(reply, UNCONFIRMED) });
        const refusal = publicMediaError(refusalReason(reply), "");
        await library.remember({ ...entryOf(order), refusal }).catch(() => undefined);
        return show({ ...about, text: withRefusal(refusal, UNCONFIRMED) });
      }
    }
  }

  await payOnce<AdvertOrder>({
    scope,
    service: ADVERT_SERVICE,
    summary: summaryOf(words, price),
    request: { words, price },
    isWanted: isStillHere,
    async prepare(order) {
      // Nothing is paid that the phone couldn't store.
      await aiResultDirectory(scope, "voice");
      await library.rememberOrder(entryOf(order));
    },
    undoPrepare: ({ id }) => library.remove(id),
    async send(order) {
      onSending?.(order);
      const { id, request } = order;
      return { ...(await API.generateAiVoiceAd({ ...request.words, client_trx_id: id }, onProgress)) };
    },
    // Only a repeated order brings the audio.
    check: async () => null,
    // No list shows an accepted advert, and only the same order brings its audio. So every next order must ask about it.
    stateOf: (reply) => (orderState(reply) === "pending" ? "open" : orderState(reply)),
    show: showOutcome,
  });
}

type UnfinishedAdvert = AiVoiceAdRecord & Required<Pick<AiVoiceAdRecord, "words">>;

/** The order's advert, if its audio is still on the phone. */
export async function findKept(
  library: Pick<AiResultLibrary, "reload">,
  orderId: string,
): Promise<AiVoiceAdRecord | undefined> {
  const advert = (await library.reload()).find(({ id }) => id === orderId);
  return advert?.localUri && (await hasContent(advert.localUri)) ? (advert as AiVoiceAdRecord) : undefined;
}

/** Ordered, but without its audio so far. */
export const isUnfinished = (item: AiResultRecord): item is UnfinishedAdvert =>
  item.pending === true && isRecord(item.words);

/** The order's entry in the library before its audio is there. */
const entryOf = ({ id, request: { words, price } }: OpenOrder<AdvertOrder>): AiVoiceAdRecord => ({
  id,
  title: voiceTitle(words.voiceCode),
  price,
  chars: countVoiceChars(words.text),
  pending: true,
  words,
});

/** If the account's folder can't take the audio, it can still be played and saved from the studio. */
async function storeAudio(scope: AccountScope, entry: AiVoiceAdRecord, audio: AiVoiceAdAudio) {
  const kept = await persistVoiceResult(scope, audio).catch(() => null);
  const file = kept ?? (await storeTemporarily(audio).catch(() => null));
  const advert: AiVoiceAdRecord | null = file && {
    ...entry,
    ...file,
    pending: false,
    price: toNumber(audio.price) || entry.price,
    chars: toNumber(audio.chars) || entry.chars,
    orderId: audio.orderId,
    fileName: audio.fileName,
    contentType: audio.contentType,
  };
  return { advert, isKept: kept !== null };
}

async function storeTemporarily({ base64Audio, audioBytes }: AiVoiceAdAudio) {
  const localUri = await createTemporaryFileUri("ai-voice", "advert", "mp3");
  await writeBase64(localUri, base64Audio);
  return { localUri, size: audioBytes };
}
