import { payOnce, type Outcome } from "../../../frame/payOnce";
import { errorText } from "../../../lib/errors";
import { createLatestOnly } from "../../../lib/latestOnly";
import { rialsText } from "../../../lib/money";
import { formatNumber } from "../../../lib/numbers";
import { firstText } from "../../../lib/text";
import type { API } from "../../../services/api";
import type { MusicPointsAction } from "../../../services/endpoints/aiMusic";
import { closeShownOrder, readOpenOrders, type OrderSummary } from "../../../services/openOrders";
import {
  isDone,
  refusalReason,
  replyData,
  replyText,
  type ReplyEnvelope,
  withRefusal,
} from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import {
  findOpenPurchase,
  forgetPurchase,
  keepPurchase,
  openPurchaseOf,
  type ReferenceStorage,
} from "./openPurchase";
import {
  purchaseState,
  readPointsPreview,
  readPointsReceipt,
  type MusicPointsPreview,
  type MusicPointsReceipt,
} from "./pointsReplies";

export interface MusicPointsState {
  /** "blocked": it isn't known whether a purchase is open, so no new one can start. */
  phase: "loading" | "blocked" | "form" | "quoting" | "preview" | "pending" | "completed";
  busy: boolean;
  error: string;
  preview: MusicPointsPreview | null;
  receipt: MusicPointsReceipt | null;
  /** The purchase whose outcome is open, as the dialog may have been opened for the next customer. */
  pending: OrderSummary | null;
  /** The status was checked within the last seconds, so another check does nothing. */
  isCheckPaused: boolean;
  /** The package whose price is loading. */
  selectedPackageId: string | null;
}

/** The package as it was shown, so that the server can detect an old price. */
export interface PointsCatalogEcho {
  catalogRevision: string;
  catalogPoints: number;
  catalogPriceYER: number;
}

export interface PointsControllerOptions {
  api: Pick<typeof API, "musicPoints">;
  storage: ReferenceStorage;
  scope: AccountScope;
  /** The studio is still mounted, and the same account is signed in. */
  isCurrent: () => boolean;
  publish: (state: MusicPointsState) => void;
  /** Returns a new id for a purchase. */
  randomId: () => Promise<string>;
  onComplete?: (receipt: MusicPointsReceipt) => unknown;
  onCatalogStale?: () => unknown;
  now?: () => number;
}

/** Both tokens belong to this one purchase. */
interface PointsPurchase {
  intentToken: string;
  statusToken: string;
}

export const FIRST_STATE: MusicPointsState = {
  phase: "loading",
  busy: false,
  error: "",
  preview: null,
  receipt: null,
  pending: null,
  isCheckPaused: false,
  selectedPackageId: null,
};

const SERVICE = "music-points";
const CHECK_PAUSE_MS = 5000;
const STALE_CATALOG = ["POINTS_CATALOG_STALE", "POINTS_PACKAGE_UNAVAILABLE", "POINTS_PURCHASE_DISABLED"];
const FAILED = "تعذّر إتمام الطلب.";
const UNCONFIRMED = "تعذّر تأكيد النتيجة. افحص الحالة قبل شراء باقة أخرى.";
const UPDATING = "تغيّرت الباقات. جارٍ تحديثها.";

class PointsRefusal extends Error {
  constructor(readonly reply: ReplyEnvelope) {
    super(replyText(reply, FAILED));
  }
}

/**
 * Buys a package of points with wallet money. The purchase is stored on the phone before it is sent. No other one can
 * start until the server's status says how it ended.
 */
export function createPointsController({
  api,
  storage,
  scope,
  isCurrent,
  publish,
  randomId,
  onComplete = () => undefined,
  onCatalogStale = () => undefined,
  now = Date.now,
}: PointsControllerOptions) {
  let state = FIRST_STATE;
  let isClosed = false;
  let checkedAt = -Infinity;
  let pause: ReturnType<typeof setTimeout> | undefined;
  /** Why the server refused the purchase, or an empty text. */
  let refusal = "";
  const isLive = () => !isClosed && isCurrent();
  const runs = createLatestOnly();

  function update(patch: Partial<MusicPointsState>): void {
    state = { ...state, ...patch };
    if (isLive()) publish(state);
  }

  /** Runs the task after the current action, unless the studio was left. */
  function later(task: () => unknown): void {
    setTimeout(() => {
      if (isLive())
        void Promise.resolve()
          .then(task)
          .catch(() => undefined);
    });
  }

  /** Runs one action at a time. `isWanted` returns false once the user has dropped the price that is loading. */
  async function run(steps: (isWanted: () => boolean) => Promise<void>): Promise<void> {
    if (state.busy || !isLive()) return;
    const isWanted = runs.start();
    update({ busy: true, error: "" });
    try {
      await steps(isWanted);
    } catch (error) {
      if (isWanted()) fail(error);
    } finally {
      if (isWanted()) update({ busy: false });
    }
  }

  function fail(error: unknown): void {
    const selectedPackageId = null;
    if (openPurchaseOf(scope)) {
      const reason = error instanceof PointsRefusal ? refusalReason(error.reply) : "";
      update({ selectedPackageId, phase: "pending", error: withRefusal(reason, UNCONFIRMED) });
      return;
    }
    const isStale = error instanceof PointsRefusal && STALE_CATALOG.includes(codeOf(error.reply));
    const phase = PHASE_AFTER_FAILURE[state.phase] ?? state.phase;
    update({
      selectedPackageId,
      phase,
      error: isStale ? UPDATING : errorText(error, FAILED),
    });
    if (isStale) later(updatePackages);
  }

  async function updatePackages(): Promise<void> {
    await onCatalogStale();
    if (state.error === UPDATING) update({ error: "تغيّرت الباقات. هذه أسعارها الجديدة." });
  }

  async function ask(action: Exclude<MusicPointsAction, "create">, body: object): Promise<ReplyEnvelope> {
    const reply = await api.musicPoints(action, body);
    if (!isDone(reply)) throw new PointsRefusal(reply);
    return reply;
  }

  /** The purchase stays stored until the user closes its receipt. */
  function complete(reply: ReplyEnvelope): void {
    const receipt = readPointsReceipt(reply);
    update({ phase: "completed", selectedPackageId: null, preview: null, receipt });
    later(() => onComplete(receipt));
  }

  async function askStatus(): Promise<void> {
    const reference = openPurchaseOf(scope);
    if (!reference || !isLive()) return;
    const { id, statusToken } = reference;
    const reply = await ask("status", { requestId: id, statusToken });
    if (!isLive()) return;
    const purchase = purchaseState(reply);
    if (purchase === "completed") {
      complete(reply);
      await closeShownOrder(scope, id);
    } else if (purchase === "expired_not_executed") {
      await forgetPurchase(storage, scope);
      await closeShownOrder(scope, id);
      const texts = ["لم يُنفّذ الشراء.", refusal, "يمكنك اختيار الباقة مجددًا."];
      update({ phase: "form", error: texts.filter(Boolean).join(" ") });
    } else {
      update({ phase: "pending" });
    }
  }

  /** Resolves to false if the agent couldn't see it. */
  async function show(outcome: Outcome<PointsPurchase>): Promise<boolean> {
    if (!isLive()) return false;
    switch (outcome.kind) {
      case "unsent":
        fail(new Error(outcome.reason));
        break;
      case "open":
        refusal = refusalReason(outcome.reply);
        fail(new PointsRefusal(outcome.reply));
        break;
      case "refused":
        refusal = replyText(outcome.reply, "");
        await askStatus().catch(fail);
        break;
      case "done":
        if (purchaseState(outcome.reply) === "completed") complete(outcome.reply);
    }
    return true;
  }

  return {
    /** Resumes a purchase whose outcome was open when the studio was left. */
    restore: () =>
      run(async () => {
        const reference = await findOpenPurchase(storage, scope);
        const orders = reference ? await readOpenOrders(scope, SERVICE).catch(() => []) : [];
        const order = orders.find(({ id }) => id === reference?.id);
        update({ phase: reference ? "pending" : "form", pending: order?.summary ?? null });
        await askStatus();
      }),

    /** Loads the price of a package, for the account itself or for a customer's. */
    preview: (packageId: string, recipientId?: number | null, echo?: PointsCatalogEcho | null) =>
      run(async (isWanted) => {
        if (openPurchaseOf(scope) || state.phase !== "form") return;
        update({ phase: "quoting", selectedPackageId: packageId, preview: null });
        const requestId = await randomId();
        if (!isLive() || !isWanted()) return;
        const recipient = recipientId ? { recipientId } : {};
        const reply = await ask("quote", { requestId, packageId, ...recipient, ...echo });
        if (!isLive() || !isWanted()) return;
        if (purchaseState(reply) === "completed") return complete(reply);
        const preview = readPointsPreview(reply, { requestId, packageId });
        if (!preview) throw new Error("تعذّر اعتماد بيانات الباقة.");
        update({ phase: "preview", selectedPackageId: null, preview });
      }),

    /** The user no longer wants the price that is loading. */
    dropPrice(): void {
      if (state.phase !== "quoting") return;
      runs.start();
      update({ phase: "form", busy: false, selectedPackageId: null });
    },

    confirm: () =>
      run(async () => {
        const { phase, preview } = state;
        if (phase !== "preview" || !preview || openPurchaseOf(scope)) return;
        const { id, packageId, intentToken, statusToken, amount, points, recipient } = preview;
        await payOnce({
          scope,
          service: SERVICE,
          subject: packageId,
          summary: {
            what: `${formatNumber(points, 3)} نقطة`,
            price: rialsText(amount, 3),
            ...(recipient && { forWhom: recipient.id }),
          },
          request: { intentToken, statusToken },
          quote: intentToken,
          newRequestId: async () => id,
          isWanted: isLive,
          prepare: () => keepPurchase(storage, scope, { v: 1, id, statusToken }),
          undoPrepare: () => forgetPurchase(storage, scope),
          async send({ id: requestId, request, summary }, isResumed) {
            if (isResumed)
              await keepPurchase(storage, scope, { v: 1, id: requestId, statusToken: request.statusToken });
            refusal = "";
            update({ phase: "pending", preview: null, pending: summary });
            const { intentToken } = request;
            return api.musicPoints("create", { requestId, intentToken, client_trx_id: requestId });
          },
          show,
        });
      }),

    check: () =>
      run(async () => {
        if (Math.abs(now() - checkedAt) < CHECK_PAUSE_MS) return;
        checkedAt = now();
        update({ isCheckPaused: true });
        pause = setTimeout(() => update({ isCheckPaused: false }), CHECK_PAUSE_MS);
        await askStatus();
      }),

    /** Returns to the packages and deletes a purchase whose receipt was shown. */
    back: () =>
      run(async () => {
        if (state.phase === "completed") await forgetPurchase(storage, scope);
        if (openPurchaseOf(scope)) return;
        update({ phase: "form", selectedPackageId: null, preview: null, receipt: null });
      }),

    close(): void {
      isClosed = true;
      clearTimeout(pause);
    },
  };
}

const PHASE_AFTER_FAILURE: Partial<Record<MusicPointsState["phase"], MusicPointsState["phase"]>> = {
  loading: "blocked",
  quoting: "form",
};

const codeOf = (reply: ReplyEnvelope) => firstText(reply.code, replyData(reply).code);
