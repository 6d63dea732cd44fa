import { publicMediaError } from "../../../files/publicMediaError";
import { toldApart } from "../../../frame/describeOrder";
import { ordersUnderWay } from "../../../frame/ordersUnderWay";
import { createOwnedStore } from "../../../frame/ownedStore";
import { serverTime } from "../../../lib/dates";
import { createLatestOnly } from "../../../lib/latestOnly";
import { closeShownOrder, readOpenOrders } from "../../../services/openOrders";
import { withRefusal } from "../../../services/replies";
import { correctedNow } from "../../../services/serverClock";
import type { AccountScope } from "../../../services/session/accountScope";
import { isDraftRecent } from "../shared/formDraft";
import type { AiResultLibrary } from "../shared/library/useAiResultLibrary";
import {
  ADVERT_SERVICE,
  askPrice,
  confirmPrice,
  findKept,
  isSameAdvert,
  isUnfinished,
  payForAdvert,
  summaryOf,
  UNCONFIRMED,
  type AdvertNotice,
  type AdvertOutcome,
  type AdvertWords,
  type AiVoiceAdRecord,
} from "./advertOrder";
import { AI_VOICE_VOICES, isScriptValid, type AiVoiceCode } from "./voiceRules";

interface VoiceAdvertsState {
  script: string;
  voiceCode: AiVoiceCode;
  loading: boolean;
  /** The received share of the audio, 0 to 1. */
  fetched: number;
  /** At most one per order. */
  notices: readonly AdvertNotice[];
  /** The advert that was finished here, even if the library could not store it. */
  fresh: AiVoiceAdRecord | null;
  /** The advert that is shown in full. Empty for the newest one, null for none. */
  selectedId: string | null;
}

interface VoiceAdvertsOwner {
  scope: AccountScope;
  library: Pick<AiResultLibrary, "reload" | "remember" | "rememberOrder" | "remove">;
  onGenerated?: (advert: AiVoiceAdRecord) => void;
}

/** The next customer doesn't wait longer for a reply that may come minutes later, or never. */
const PATIENCE_MS = 20_000;
const STILL_RUNNING =
  "الإعلان ما زال قيد التجهيز، فلا تطلبه مرة أخرى. سيظهر هنا عندما يكتمل، ويمكنك الآن طلب إعلان آخر.";
const READY_MEANWHILE = "الإعلان جاهز في مكتبة الإعلانات أسفل الشاشة.";

/** The notices with the names of their orders. The script in the form may begin like that of the last customer. */
export function namedNotices({
  notices,
  script,
  voiceCode,
}: Pick<VoiceAdvertsState, "notices" | "script" | "voiceCode">) {
  const shown = [summaryOf({ text: script, voiceCode }), ...notices.flatMap(({ ordered }) => ordered ?? [])];
  return notices.map((notice) => ({
    ...notice,
    orderName: notice.ordered ? toldApart(notice.ordered, shown).what : "",
  }));
}

/** The spoken adverts of one account: priced, confirmed, paid once, and kept on the phone. */
export function createVoiceAdverts({ scope, library, onGenerated }: VoiceAdvertsOwner) {
  const store = createOwnedStore<VoiceAdvertsState>({
    script: "",
    voiceCode: AI_VOICE_VOICES[0].code,
    loading: false,
    fetched: 0,
    notices: [],
    fresh: null,
    selectedId: "",
  });
  const { snapshot, update } = store;
  const priceRequests = createLatestOnly();
  let isSheetOpen = true;
  let isPricing = false;
  const closeUnread: (() => Promise<void>)[] = [];

  /** Replaces what was said about the same order. */
  function showNotice(notice: AdvertNotice): void {
    const others = snapshot().notices.filter(({ orderId }) => orderId !== notice.orderId);
    update({ notices: notice.text ? [...others, notice] : others });
  }

  async function generate(): Promise<void> {
    const { script, voiceCode, loading } = snapshot();
    if (loading || !isScriptValid(script)) return;
    const isStillHere = store.capture();
    const isNewest = priceRequests.start();
    const isWanted = () => isStillHere() && isNewest();
    const words = { text: script.trim(), voiceCode };
    const shownBefore = snapshot().fresh;
    update({ loading: true, fetched: 0, notices: [] });
    try {
      isPricing = true;
      const price = await askPrice(words);
      if (!isWanted()) return;
      isPricing = false;
      if (!(await confirmPrice(words, price)) || !isStillHere()) return;
      const { fresh } = snapshot();
      // Since the press, an earlier order has brought the same advert, probably behind the price, where nobody saw it.
      if (fresh !== shownBefore && fresh?.words && isSameAdvert(fresh.words, words)) {
        update({ selectedId: fresh.id });
        return;
      }
      await order(words, price, { isStillHere, isWanted });
    } catch (error) {
      const text = publicMediaError(error, UNCONFIRMED);
      if (isWanted()) showNotice({ orderId: "", text });
    } finally {
      if (isWanted()) {
        isPricing = false;
        // The progress bar stays if an earlier customer's advert is still under way.
        update({ loading: false, fetched: 0 });
      }
    }
  }

  /** After a while, the form is free for the next customer, although the reply hasn't come. */
  async function order(
    words: AdvertWords,
    price: number,
    { isStillHere, isWanted }: { isStillHere: () => boolean; isWanted: () => boolean },
  ): Promise<void> {
    const isInForm = () => isWanted() && snapshot().script.trim() === words.text;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const release = (sent: Pick<AdvertNotice, "orderId" | "ordered">) => {
      if (!isWanted()) return;
      update({ loading: false });
      showNotice({ ...sent, text: STILL_RUNNING, isAccepted: true });
    };
    // The advert that is shown belongs to an earlier customer.
    update({ selectedId: null });
    await payForAdvert(words, price, {
      scope,
      library,
      isStillHere,
      show(outcome) {
        // In the background, the payment only ends when the agent returns.
        clearTimeout(timer);
        return isStillHere() && showOutcome(outcome, !isInForm());
      },
      onSending: ({ id, summary }) => {
        timer = setTimeout(() => release({ orderId: id, ordered: summary }), PATIENCE_MS);
      },
      onProgress: (fetched) => isWanted() && update({ fetched }),
    }).finally(() => clearTimeout(timer));
  }

  /** A late price must not ask for money above the next customer's script, and a lost one must not lock the sheet. */
  function cancelPriceRequest(): void {
    if (!isPricing) return;
    isPricing = false;
    priceRequests.start();
    update({ loading: false });
  }

  /**
   * The order continues while the sheet is closed. The agent reads its outcome when the sheet is opened again. `isLate`: the
   * form belongs to the next customer by now, and this advert must not look like theirs.
   */
  function showOutcome({ advert, close, ...notice }: AdvertOutcome, isLate: boolean): boolean {
    if (isLate && advert && !notice.text) announceReady(notice);
    else showNotice({ ...notice, text: notice.text && publicMediaError(notice.text, UNCONFIRMED) });
    // If the outcome has no advert, none is selected. Otherwise an earlier customer's would be shown below the notice. A
    // late outcome leaves the next customer's advert on the screen.
    if (!isLate) update({ selectedId: advert?.id ?? null });
    if (advert) {
      update({ fresh: advert });
      onGenerated?.(advert);
    }
    if (!isSheetOpen && close) closeUnread.push(close);
    return isSheetOpen;
  }

  const announceReady = (order: Pick<AdvertNotice, "orderId" | "ordered">) =>
    showNotice({ ...order, text: READY_MEANWHILE, isAccepted: true });

  /**
   * Reports adverts that were finished while the sheet was closed. On a small screen, the agent would order them again
   * before scrolling down to them. The order of an advert whose file is lost stays open, as only the order brings it back.
   */
  async function announceUnseen(): Promise<void> {
    const open = await readOpenOrders(scope, ADVERT_SERVICE).catch(() => []);
    for (const { id, summary } of open) {
      if (!(await findKept(library, id)) || !isSheetOpen) continue;
      announceReady({ orderId: id, ordered: summary });
      await closeShownOrder(scope, id);
    }
  }

  /**
   * If the app was closed during the last order, its script is in the form again for some days, as the same order brings
   * the audio without another payment.
   */
  async function restoreUnfinished(): Promise<void> {
    const isStillHere = store.capture();
    const [latest] = await library.reload();
    const isUntouched = !snapshot().script && !snapshot().loading;
    if (!latest || !isUnfinished(latest) || !isStillHere() || !isUntouched) return;
    if (!isDraftRecent(serverTime(latest.createdAt), correctedNow().getTime())) return;
    // Android has drawn the screen again. The order still runs, and its advert will be listed.
    if (ordersUnderWay(scope, ADVERT_SERVICE).includes(latest.id)) return;
    const { text: script, voiceCode } = latest.words;
    const text = withRefusal(latest.refusal, UNCONFIRMED);
    showNotice({ orderId: latest.id, ordered: summaryOf(latest.words), text });
    update({ script, voiceCode, selectedId: null });
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      void restoreUnfinished();
      return close;
    },
    generate,
    setText: (script: string) => update({ script }),
    setVoiceCode: (voiceCode: AiVoiceCode) => update({ voiceCode }),
    select: (selectedId: string) => update({ selectedId }),
    setSheetOpen(isOpen: boolean): void {
      isSheetOpen = isOpen;
      if (!isOpen) return cancelPriceRequest();
      for (const close of closeUnread.splice(0)) void close();
      void announceUnseen();
    },
  };
}
