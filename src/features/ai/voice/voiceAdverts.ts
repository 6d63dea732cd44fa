import { createTemporaryFileUri } from "../../../files/workingFiles";
import { publicMediaError } from "../../../files/publicMediaError";
import type { AppContextValue } from "../../../frame/AppContext";
import { askInAlert } from "../../../frame/askInAlert";
import { mayPay } from "../../../frame/mayPay";
import { createOwnedStore } from "../../../frame/ownedStore";
import { formatNumber, toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord, firstPresent } from "../../../lib/values";
import { writeBase64 } from "../../../platform/files";
import { API } from "../../../services/api";
import type { AiVoiceAdAudio } from "../../../services/endpoints/voiceAds";
import { paidAttempt } from "../../../services/paidAttempts";
import { isUncertain, replyText } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { beginWork } from "../../../services/workUnderWay";
import { aiResultDirectory, persistVoiceResult } from "../shared/library/aiResultFiles";
import type { AiResultRecord } from "../shared/library/aiResultRepository";
import type { AiResultLibrary } from "../shared/library/useAiResultLibrary";
import { AI_VOICE_VOICES, countVoiceChars, isScriptValid, type AiVoiceCode } from "./voiceRules";

export interface AiVoiceAdRecord extends AiResultRecord {
  title: string;
  /** In rials. */
  price: number;
  chars: number;
  /** Stands in the library before it is paid; only a finished advert has its file. */
  pending: boolean;
  orderId?: string;
  fileName?: string;
  contentType?: string;
}

interface VoiceAdvertsState {
  script: string;
  voiceCode: AiVoiceCode;
  loading: boolean;
  notice: string;
  /** The advert that was finished here, also where the library could not take it. */
  fresh: AiVoiceAdRecord | null;
  selectedId: string;
}

interface VoiceAdvertsOwner {
  scope: AccountScope;
  library: Pick<AiResultLibrary, "remember" | "isCurrent">;
  syncUserInfo: AppContextValue["syncUserInfo"];
  onGenerated?: (advert: AiVoiceAdRecord) => void;
}

const NO_PRICE = "تعذر احتساب السعر.";
const UNCONFIRMED = "تعذر تأكيد النتيجة. راجع سجل العمليات قبل إعادة الإنشاء.";
const NOT_KEPT = "النتيجة جاهزة. احفظها على هاتفك؛ تعذر تحديث مكتبة النتائج.";

/** The spoken adverts of one account: priced, confirmed, paid once, and kept on the phone. */
export function createVoiceAdverts({ scope, library, syncUserInfo, onGenerated }: VoiceAdvertsOwner) {
  const store = createOwnedStore<VoiceAdvertsState>({
    script: "",
    voiceCode: AI_VOICE_VOICES[0].code,
    loading: false,
    notice: "",
    fresh: null,
    selectedId: "",
  });
  const { snapshot, update } = store;

  async function generate(): Promise<void> {
    const { script, voiceCode, loading } = snapshot();
    if (loading || !isScriptValid(script)) return;
    const isStillHere = store.capture();
    const show = (state: Partial<VoiceAdvertsState>) => {
      if (isStillHere()) update(state);
    };
    update({ loading: true, notice: "" });
    try {
      const advert = { text: script.trim(), voiceCode };
      const price = await askPrice(advert);
      const sameOrder = ["voice-advert", voiceCode, advert.text];
      if (!isStillHere() || !(await confirm(advert.text, price)) || !isStillHere()) return;
      if (!(await mayPay(scope, sameOrder)) || !isStillHere()) return;
      const endWork = beginWork();
      await pay(advert, price, sameOrder, show).finally(endWork);
    } catch (error) {
      show({ notice: publicMediaError(error, UNCONFIRMED) });
    } finally {
      show({ loading: false });
    }
  }

  async function pay(
    advert: { text: string; voiceCode: AiVoiceCode },
    quotedPrice: number,
    sameOrder: unknown,
    show: (state: Partial<VoiceAdvertsState>) => void,
  ): Promise<void> {
    // Nothing is paid for what the phone could not keep.
    await aiResultDirectory(scope, "voice");
    const pending: AiVoiceAdRecord = {
      id: "",
      title: AI_VOICE_VOICES.find(({ code }) => code === advert.voiceCode)?.title ?? "إعلان صوتي",
      price: quotedPrice,
      chars: countVoiceChars(advert.text),
      pending: true,
    };
    const { reply, markSeen } = await paidAttempt(scope, sameOrder, async (id) => {
      pending.id = id;
      const refusal = await library.remember({ ...pending }).then(
        () => null,
        (error: unknown) => ({ success: false, error: publicMediaError(error, UNCONFIRMED) }),
      );
      return refusal ?? { ...(await API.generateAiVoiceAd({ ...advert, client_trx_id: id })) };
    });
    void syncUserInfo(true);
    // Also where it is paid but its audio did not arrive: the same order brings it without paying again.
    if (isUncertain(reply)) throw new Error(reply.orderId ? replyText(reply, UNCONFIRMED) : UNCONFIRMED);
    if (reply.success !== true || !reply.base64Audio) {
      await markSeen();
      throw new Error(replyText(reply, UNCONFIRMED));
    }

    const audio = reply as unknown as AiVoiceAdAudio;
    const { file, isKept } = await keepAudio(audio);
    const finished: AiVoiceAdRecord = {
      ...pending,
      ...file,
      pending: false,
      price: toNumber(audio.price) || pending.price,
      chars: toNumber(audio.chars) || pending.chars,
      orderId: audio.orderId,
      fileName: audio.fileName,
      contentType: audio.contentType,
    };
    show({ fresh: finished, selectedId: finished.id });
    if (library.isCurrent()) onGenerated?.(finished);
    const isStored =
      isKept &&
      (await library.remember(finished).then(
        () => true,
        () => false,
      ));
    if (!isStored) show({ notice: NOT_KEPT });
    // Where the library could not take it, the same order brings it again without paying.
    else await markSeen();
  }

  /** Where the account's folder takes no more, the audio can still be played and saved from here. */
  async function keepAudio(audio: AiVoiceAdAudio) {
    try {
      return { file: await persistVoiceResult(scope, audio), isKept: true };
    } catch {
      const localUri = await createTemporaryFileUri("ai-voice", "advert", "mp3");
      await writeBase64(localUri, audio.base64Audio);
      return { file: { localUri, size: audio.audioBytes }, isKept: false };
    }
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    open: store.open,
    generate,
    setText: (script: string) => update({ script }),
    setVoiceCode: (voiceCode: AiVoiceCode) => update({ voiceCode }),
    select: (selectedId: string) => update({ selectedId }),
  };
}

/** In rials, above 0. */
async function askPrice(advert: { text: string; voiceCode: string }): Promise<number> {
  const reply = await API.quoteAiVoiceAd(advert);
  const price = Number(
    firstPresent(reply.price, reply.amount, asRecord(reply.data).price, asRecord(reply.quote).price, 0),
  );
  if (reply.success === true && Number.isFinite(price) && price > 0) return price;
  throw new Error(publicMediaError(text(reply.error) || NO_PRICE, "تعذر احتساب السعر. تحقق من الاتصال."));
}

const confirm = (script: string, price: number) =>
  askInAlert("تأكيد إنشاء الإعلان", `${countVoiceChars(script)} حرف · ${formatNumber(price, 0)} ر.ي`, [
    { text: "إلغاء", style: "cancel", answer: false },
    { text: "إنشاء", answer: true },
  ]);
