import { publicMediaError } from "../../../files/publicMediaError";
import { createTemporaryFileUri } from "../../../files/workingFiles";
import { askInAlert } from "../../../frame/askInAlert";
import { formatNumber, toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord, firstPresent } from "../../../lib/values";
import { writeBase64 } from "../../../platform/files";
import { API } from "../../../services/api";
import type { AiVoiceAdAudio } from "../../../services/endpoints/voiceAds";
import { openPaidAttempt, paidAttempt } from "../../../services/paidAttempts";
import { isUncertain, replyText } from "../../../services/replies";
import { generateRequestId } from "../../../services/requests/requestId";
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
  orderId?: string;
  fileName?: string;
  contentType?: string;
}

interface Buyer {
  scope: AccountScope;
  library: Pick<AiResultLibrary, "rememberOrder">;
  isStillHere: () => boolean;
  /** The server has answered: money may have moved. */
  onAnswer: () => void;
}

interface PaidAdvert {
  advert: AiVoiceAdRecord;
  /** Its audio lies in the account's folder. */
  isKept: boolean;
  markSeen: () => Promise<void>;
}

const NO_PRICE = "تعذر احتساب السعر.";
const NO_SPACE =
  "الإعلان جاهز ومدفوع، لكن لا مساحة له في الهاتف. أفرغ بعض المساحة ثم أعد الطلب نفسه وتابع السابق، ولن يُخصم مرة أخرى.";
export const UNCONFIRMED = "تعذر تأكيد النتيجة. راجع سجل العمليات قبل إعادة الإنشاء.";

export const sameAdvert = ({ text: script, voiceCode }: AdvertWords) => ["voice-advert", voiceCode, script];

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
  askInAlert("تأكيد إنشاء الإعلان", `${countVoiceChars(script)} حرف · ${formatNumber(price, 0)} ر.ي`, [
    { text: "إلغاء", style: "cancel", answer: false },
    { text: "إنشاء", answer: true },
  ]);

/** Pays for the advert and brings its audio to the phone; null when the person left before it was sent. */
export async function payForAdvert(
  words: AdvertWords,
  quotedPrice: number,
  { scope, library, isStillHere, onAnswer }: Buyer,
): Promise<PaidAdvert | null> {
  const order = sameAdvert(words);
  // Nothing is paid for what the phone could not keep.
  await aiResultDirectory(scope, "voice");
  // One whose outcome is open is the same order still, under its own id.
  const open = await openPaidAttempt(scope, order);
  const pending: AiVoiceAdRecord = {
    id: open?.id ?? (await generateRequestId()),
    title: AI_VOICE_VOICES.find(({ code }) => code === words.voiceCode)?.title ?? "إعلان صوتي",
    price: quotedPrice,
    chars: countVoiceChars(words.text),
    pending: true,
    words,
  };
  await library.rememberOrder(pending);
  if (!isStillHere()) return null;

  const { reply, markSeen } = await paidAttempt(
    scope,
    order,
    async (id) => ({ ...(await API.generateAiVoiceAd({ ...words, client_trx_id: id })) }),
    { newRequestId: async () => pending.id },
  );
  onAnswer();
  // Also where it is paid but its audio did not arrive: the same order brings it without paying again.
  if (isUncertain(reply)) throw new Error(reply.orderId ? replyText(reply, UNCONFIRMED) : UNCONFIRMED);
  if (reply.success !== true || !reply.base64Audio) {
    await markSeen();
    throw new Error(replyText(reply, UNCONFIRMED));
  }

  const audio = reply as unknown as AiVoiceAdAudio;
  const { file, isKept } = await keepAudio(scope, audio);
  const advert: AiVoiceAdRecord = {
    ...pending,
    ...file,
    pending: false,
    price: toNumber(audio.price) || pending.price,
    chars: toNumber(audio.chars) || pending.chars,
    orderId: audio.orderId,
    fileName: audio.fileName,
    contentType: audio.contentType,
  };
  return { advert, isKept, markSeen };
}

/** Where the account's folder takes no more, the audio can still be played and saved from the studio. */
async function keepAudio(scope: AccountScope, audio: AiVoiceAdAudio) {
  const kept = await persistVoiceResult(scope, audio).catch(() => null);
  if (kept) return { file: kept, isKept: true };
  try {
    const localUri = await createTemporaryFileUri("ai-voice", "advert", "mp3");
    await writeBase64(localUri, audio.base64Audio);
    return { file: { localUri, size: audio.audioBytes }, isKept: false };
  } catch {
    throw new Error(NO_SPACE);
  }
}
