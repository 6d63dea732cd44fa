import { publicMediaError } from "../../../files/publicMediaError";
import { createTemporaryFileUri } from "../../../files/workingFiles";
import { askInAlert } from "../../../frame/askInAlert";
import { payOnce, type Attempt } from "../../../frame/payOnce";
import { serverTime } from "../../../lib/dates";
import { rialsText } from "../../../lib/money";
import { toNumber } from "../../../lib/numbers";
import { singleSpaced, text } from "../../../lib/text";
import { asRecord, firstPresent, isRecord } from "../../../lib/values";
import { writeBase64 } from "../../../platform/files";
import { API } from "../../../services/api";
import type { AiVoiceAdAudio } from "../../../services/endpoints/voiceAds";
import { settleShownAttempt } from "../../../services/paidAttempts";
import {
  isDone,
  isUncertain,
  refusalReason,
  replyText,
  type ReplyEnvelope,
  withRefusal,
} from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { aiResultDirectory, persistVoiceResult } from "../shared/library/aiResultFiles";
import type { AiResultRecord } from "../shared/library/aiResultRepository";
import type { AiResultLibrary } from "../shared/library/useAiResultLibrary";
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
  /** Stands in the library before it is paid; only a finished advert has its file. */
  pending: boolean;
  words?: AdvertWords;
  /** Why the server refused its request, though it may be paid; empty where nothing says so. */
  refusal?: string;
  orderId?: string;
  fileName?: string;
  contentType?: string;
}

interface Buyer {
  scope: AccountScope;
  library: Pick<AiResultLibrary, "reload" | "rememberOrder" | "remember" | "remove">;
  isStillHere: () => boolean;
  /** False when nobody was there to see it. */
  show: (outcome: AdvertOutcome) => boolean;
  /** Hears how much of the audio has come, 0 to 1. */
  onProgress?: (share: number) => void;
}

/** How an order ended, for the person. */
export interface AdvertOutcome {
  /** Empty where there is nothing to say beside the advert itself. */
  notice: string;
  advert?: AiVoiceAdRecord;
  /** To be called where the person reads it later. Missing while the outcome is open. */
  settle?: () => Promise<void>;
}

const NO_PRICE = "تعذر احتساب السعر.";
const NO_SPACE =
  "الإعلان جاهز ومدفوع، لكن لا مساحة له في الهاتف. أفرغ بعض المساحة ثم أعد الطلب نفسه وتابع السابق، ولن يُخصم مرة أخرى.";
const NOT_KEPT = "النتيجة جاهزة. احفظها على هاتفك؛ تعذر تحديث مكتبة النتائج.";
export const UNCONFIRMED = "تعذر تأكيد النتيجة. راجع سجل العمليات قبل إعادة الإنشاء.";

/** What the customer wants are the words, in whichever voice. */
const sameAdvert = ({ text: script }: AdvertWords) => ["voice-advert", singleSpaced(script)];

/** In rials, above 0. */
export async function askPrice(words: AdvertWords): Promise<number> {
  const reply = await API.quoteAiVoiceAd(words);
  const price = Number(
    firstPresent(reply.price, reply.amount, asRecord(reply.data).price, asRecord(reply.quote).price, 0),
  );
  if (reply.success === true && Number.isFinite(price) && price > 0) return price;
  throw new Error(publicMediaError(text(reply.error) || NO_PRICE, "تعذر احتساب السعر. تحقق من الاتصال."));
}

export const confirmPrice = ({ text: script }: AdvertWords, price: number): Promise<boolean> =>
  askInAlert("تأكيد إنشاء الإعلان", `${countVoiceChars(script)} حرف · ${rialsText(price, 0)}`, [
    { text: "إلغاء", style: "cancel", answer: false },
    { text: "إنشاء", answer: true },
  ]);

/** Pays for the advert and brings its audio to the phone. Its note in the library resumes it, whatever its age. */
export async function payForAdvert(
  words: AdvertWords,
  quotedPrice: number,
  { scope, library, isStillHere, show, onProgress }: Buyer,
): Promise<void> {
  const order = sameAdvert(words);
  const earlier = (await library.reload()).filter(isUnfinished).find((advert) => isSame(advert.words, words));
  /** A resumed order goes out as before: in another voice or with other blanks it would be refused as another one. */
  const wordsOf = ({ id, request }: Attempt) =>
    (request as AdvertWords | undefined) ?? (earlier?.id === id ? earlier.words : words);
  const noteOf = (attempt: Attempt): AiVoiceAdRecord => ({
    id: attempt.id,
    title: AI_VOICE_VOICES.find(({ code }) => code === wordsOf(attempt).voiceCode)?.title ?? "إعلان صوتي",
    price: quotedPrice,
    chars: countVoiceChars(words.text),
    pending: true,
    words: wordsOf(attempt),
  });

  async function tell(reply: ReplyEnvelope, attempt?: Attempt): Promise<boolean> {
    if (!attempt) return show({ notice: replyText(reply, UNCONFIRMED) });
    if (isUncertain(reply)) {
      // It is paid but its audio did not arrive: the same order brings it without paying again.
      if (reply.orderId) return show({ notice: replyText(reply, UNCONFIRMED) });
      const refusal = publicMediaError(refusalReason(reply), "");
      await library.remember({ ...noteOf(attempt), refusal }).catch(() => undefined);
      return show({ notice: withRefusal(refusal, UNCONFIRMED) });
    }
    const settle = () => settleShownAttempt(scope, order, attempt.id);
    if (!isDone(reply)) {
      await library.remove(attempt.id).catch(() => undefined);
      return show({ notice: replyText(reply, UNCONFIRMED), settle });
    }
    const { advert, isKept } = await bringHome(scope, noteOf(attempt), reply as unknown as AiVoiceAdAudio);
    const isStored = advert !== null && isKept && (await library.remember(advert).then(Boolean, () => false));
    if (isStored) return show({ notice: "", advert, settle });
    // The same order brings it again, without paying.
    show(advert ? { notice: NOT_KEPT, advert } : { notice: NO_SPACE });
    return false;
  }

  await payOnce({
    scope,
    order,
    price: rialsText(quotedPrice, 0),
    request: words,
    knownOpen: earlier && {
      id: earlier.id,
      at: serverTime(earlier.createdAt),
      quote: "",
      price: rialsText(earlier.price, 0),
    },
    isWanted: isStillHere,
    async prepare(attempt) {
      // Nothing is paid for what the phone could not keep.
      await aiResultDirectory(scope, "voice");
      if (attempt.isResumed) return;
      await library.rememberOrder(noteOf(attempt));
      // The person has chosen a new one in its place.
      if (earlier) await library.remove(earlier.id);
    },
    undoPrepare: ({ id }) => library.remove(id),
    send: async (attempt) => ({
      ...(await API.generateAiVoiceAd({ ...wordsOf(attempt), client_trx_id: attempt.id }, onProgress)),
    }),
    tell,
  });
}

/** Ordered, and nobody knows how it ended. */
export const isUnfinished = (
  item: AiResultRecord,
): item is AiVoiceAdRecord & Required<Pick<AiVoiceAdRecord, "words">> =>
  item.pending === true && isRecord(item.words);

const isSame = (one: AdvertWords, other: AdvertWords) => singleSpaced(one.text) === singleSpaced(other.text);

/** Where the account's folder takes no more, the audio can still be played and saved from the studio. */
async function bringHome(scope: AccountScope, note: AiVoiceAdRecord, audio: AiVoiceAdAudio) {
  const kept = await persistVoiceResult(scope, audio).catch(() => null);
  const file = kept ?? (await keepForNow(audio).catch(() => null));
  const advert: AiVoiceAdRecord | null = file && {
    ...note,
    ...file,
    pending: false,
    price: toNumber(audio.price) || note.price,
    chars: toNumber(audio.chars) || note.chars,
    orderId: audio.orderId,
    fileName: audio.fileName,
    contentType: audio.contentType,
  };
  return { advert, isKept: kept !== null };
}

async function keepForNow({ base64Audio, audioBytes }: AiVoiceAdAudio) {
  const localUri = await createTemporaryFileUri("ai-voice", "advert", "mp3");
  await writeBase64(localUri, base64Audio);
  return { localUri, size: audioBytes };
}
