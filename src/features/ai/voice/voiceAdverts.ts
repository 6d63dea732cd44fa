import { publicMediaError } from "../../../files/publicMediaError";
import type { AppContextValue } from "../../../frame/AppContext";
import { mayPay } from "../../../frame/mayPay";
import { createOwnedStore } from "../../../frame/ownedStore";
import { openPaidAttempt } from "../../../services/paidAttempts";
import type { AccountScope } from "../../../services/session/accountScope";
import { beginWork } from "../../../services/workUnderWay";
import type { AiResultLibrary } from "../shared/library/useAiResultLibrary";
import {
  askPrice,
  confirmPrice,
  payForAdvert,
  sameAdvert,
  UNCONFIRMED,
  type AdvertWords,
  type AiVoiceAdRecord,
} from "./advertOrder";
import { AI_VOICE_VOICES, isScriptValid, type AiVoiceCode } from "./voiceRules";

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
  library: Pick<AiResultLibrary, "remember" | "rememberOrder" | "reload" | "isCurrent">;
  syncUserInfo: AppContextValue["syncUserInfo"];
  onGenerated?: (advert: AiVoiceAdRecord) => void;
}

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
  let isSheetOpen = true;

  async function generate(): Promise<void> {
    const { script, voiceCode, loading } = snapshot();
    if (loading || !isScriptValid(script)) return;
    const isStillHere = store.capture();
    const show = (state: Partial<VoiceAdvertsState>) => {
      if (isStillHere()) update(state);
    };
    update({ loading: true, notice: "" });
    try {
      const words = { text: script.trim(), voiceCode };
      const price = await askPrice(words);
      // A late price must not ask for money over what the person does by now.
      if (!isStillHere() || !isSheetOpen) return;
      if (!(await confirmPrice(words, price)) || !isStillHere()) return;
      if (!(await mayPay(scope, sameAdvert(words))) || !isStillHere()) return;
      const endWork = beginWork();
      await order(words, price, isStillHere, show).finally(endWork);
    } catch (error) {
      show({ notice: publicMediaError(error, UNCONFIRMED) });
    } finally {
      show({ loading: false });
    }
  }

  async function order(
    words: AdvertWords,
    price: number,
    isStillHere: () => boolean,
    show: (state: Partial<VoiceAdvertsState>) => void,
  ): Promise<void> {
    const onAnswer = () => void syncUserInfo(true);
    const paid = await payForAdvert(words, price, { scope, library, isStillHere, onAnswer });
    if (!paid) return;
    const { advert, isKept, markSeen } = paid;
    show({ fresh: advert, selectedId: advert.id });
    if (library.isCurrent()) onGenerated?.(advert);
    const isStored =
      isKept &&
      (await library.remember(advert).then(
        () => true,
        () => false,
      ));
    if (!isStored) show({ notice: NOT_KEPT });
    // Where the library could not take it, the same order brings it again without paying.
    else await markSeen();
  }

  /** The app was closed over an order: its words stand there again, as they bring it without a second payment. */
  async function bringBackUnfinished(): Promise<void> {
    const isStillHere = store.capture();
    for (const { id, pending, words } of (await library.reload()) as readonly AiVoiceAdRecord[]) {
      const open = pending && words && (await openPaidAttempt(scope, sameAdvert(words)).catch(() => null));
      if (!open || open.id !== id) continue;
      const isUntouched = !snapshot().script && !snapshot().loading;
      if (isStillHere() && isUntouched) {
        update({ script: words.text, voiceCode: words.voiceCode, notice: UNCONFIRMED });
      }
      return;
    }
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      void bringBackUnfinished();
      return close;
    },
    generate,
    setText: (script: string) => update({ script }),
    setVoiceCode: (voiceCode: AiVoiceCode) => update({ voiceCode }),
    select: (selectedId: string) => update({ selectedId }),
    setSheetOpen(isOpen: boolean) {
      isSheetOpen = isOpen;
    },
  };
}
