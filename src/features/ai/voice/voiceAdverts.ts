import { publicMediaError } from "../../../files/publicMediaError";
import { createOwnedStore } from "../../../frame/ownedStore";
import { serverTime } from "../../../lib/dates";
import { withRefusal } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { doWordsComeBack } from "../shared/keptWords";
import type { AiResultLibrary } from "../shared/library/useAiResultLibrary";
import {
  askPrice,
  confirmPrice,
  payForAdvert,
  isUnfinished,
  UNCONFIRMED,
  type AdvertOutcome,
  type AiVoiceAdRecord,
} from "./advertOrder";
import { AI_VOICE_VOICES, isScriptValid, type AiVoiceCode } from "./voiceRules";

interface VoiceAdvertsState {
  script: string;
  voiceCode: AiVoiceCode;
  loading: boolean;
  /** How much of the advert that is being made has come, 0 to 1. */
  fetched: number;
  notice: string;
  /** The advert that was finished here, also where the library could not take it. */
  fresh: AiVoiceAdRecord | null;
  /** The advert that stands open: unless it is chosen, the newest one; null where none does. */
  selectedId: string | null;
}

interface VoiceAdvertsOwner {
  scope: AccountScope;
  library: Pick<AiResultLibrary, "reload" | "remember" | "rememberOrder" | "remove">;
  onGenerated?: (advert: AiVoiceAdRecord) => void;
}

/** The spoken adverts of one account: priced, confirmed, paid once, and kept on the phone. */
export function createVoiceAdverts({ scope, library, onGenerated }: VoiceAdvertsOwner) {
  const store = createOwnedStore<VoiceAdvertsState>({
    script: "",
    voiceCode: AI_VOICE_VOICES[0].code,
    loading: false,
    fetched: 0,
    notice: "",
    fresh: null,
    selectedId: "",
  });
  const { snapshot, update } = store;
  let isSheetOpen = true;
  let settleUnread: AdvertOutcome["settle"];

  async function generate(): Promise<void> {
    const { script, voiceCode, loading } = snapshot();
    if (loading || !isScriptValid(script)) return;
    const isStillHere = store.capture();
    const show = (state: Partial<VoiceAdvertsState>) => {
      if (isStillHere()) update(state);
    };
    update({ loading: true, fetched: 0, notice: "" });
    try {
      const words = { text: script.trim(), voiceCode };
      const price = await askPrice(words);
      // A late price must not ask for money over what the person does by now.
      if (!isStillHere() || !isSheetOpen) return;
      if (!(await confirmPrice(words, price)) || !isStillHere()) return;
      // What stood open belongs to an earlier customer.
      update({ selectedId: null });
      await payForAdvert(words, price, {
        scope,
        library,
        isStillHere,
        show: showOutcome(isStillHere),
        onProgress: (fetched) => show({ fetched }),
      });
    } catch (error) {
      show({ notice: publicMediaError(error, UNCONFIRMED) });
    } finally {
      show({ loading: false });
    }
  }

  /** The order goes on while the sheet is closed: what it came to is read once that is opened again. */
  const showOutcome = (isStillHere: () => boolean) => (outcome: AdvertOutcome) => {
    if (!isStillHere()) return false;
    const { notice, advert, settle } = outcome;
    // Without an advert of its own, the one below the notice would be another customer's.
    update({ notice: notice && publicMediaError(notice, UNCONFIRMED), selectedId: advert?.id ?? null });
    if (advert) {
      update({ fresh: advert });
      onGenerated?.(advert);
    }
    if (!isSheetOpen) settleUnread = settle;
    return isSheetOpen;
  };

  /**
   * The app was closed over an order: for some days its words stand there again, as they bring it without a second
   * payment. Whoever types them later is still asked about it.
   */
  async function bringBackUnfinished(): Promise<void> {
    const isStillHere = store.capture();
    const unfinished = (await library.reload())
      .filter(isUnfinished)
      .find(({ createdAt }) => doWordsComeBack(serverTime(createdAt)));
    const isUntouched = !snapshot().script && !snapshot().loading;
    if (!unfinished || !isStillHere() || !isUntouched) return;
    const { text: script, voiceCode } = unfinished.words;
    update({ script, voiceCode, notice: withRefusal(unfinished.refusal, UNCONFIRMED), selectedId: null });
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
      if (!isOpen || !settleUnread) return;
      void settleUnread();
      settleUnread = undefined;
    },
  };
}
