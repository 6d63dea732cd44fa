import { errorText } from "../../../lib/errors";
import { firstText } from "../../../lib/text";
import type { MusicPointsAction } from "../../../services/endpoints/aiMusic";
import { isDone, replyData, replyText, type ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { beginWork } from "../../../services/workUnderWay";
import {
  findOpenPurchase,
  forgetPurchase,
  keepPurchase,
  openPurchaseOf,
  type ReferenceStorage,
} from "./openPurchase";
import {
  readPointsPreview,
  readPointsReceipt,
  type MusicPointsPreview,
  type MusicPointsReceipt,
} from "./pointsReplies";

export interface MusicPointsState {
  /** "blocked": whether a purchase is open is not known, so that none may begin. */
  phase: "loading" | "blocked" | "form" | "quoting" | "preview" | "pending" | "completed";
  busy: boolean;
  error: string;
  preview: MusicPointsPreview | null;
  receipt: MusicPointsReceipt | null;
  /** The package whose price is being asked for. */
  selectedPackageId: string | null;
}

/** What the person saw of the package, so that the server can tell an old price. */
export interface PointsCatalogEcho {
  catalogRevision: string;
  catalogPoints: number;
  catalogPriceYER: number;
}

export interface PointsControllerOptions {
  api: (action: MusicPointsAction, body: object) => Promise<ReplyEnvelope>;
  storage: ReferenceStorage;
  scope: AccountScope;
  /** The purchase is still followed, for the same person. */
  isCurrent: () => boolean;
  publish: (state: MusicPointsState) => void;
  /** A new id for a purchase. */
  randomId: () => Promise<string>;
  onComplete?: (receipt: MusicPointsReceipt) => unknown;
  onCatalogStale?: () => unknown;
  now?: () => number;
}

export type PointsController = ReturnType<typeof createPointsController>;

const CHECK_PAUSE_MS = 5000;
const STALE_CATALOG = ["POINTS_CATALOG_STALE", "POINTS_PACKAGE_UNAVAILABLE", "POINTS_PURCHASE_DISABLED"];
const FAILED = "تعذّر إتمام الطلب.";

class PointsRefusal extends Error {
  constructor(readonly reply: ReplyEnvelope) {
    super(replyText(reply, FAILED));
  }
}

/**
 * Buys a package of points with wallet money. A purchase is noted on the phone before it goes out, and until the server
 * has told its outcome there is no other one, whatever became of the replies.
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
  let state: MusicPointsState = {
    phase: "loading",
    busy: false,
    error: "",
    preview: null,
    receipt: null,
    selectedPackageId: null,
  };
  let isClosed = false;
  let checkedAt = -Infinity;
  const isLive = () => !isClosed && isCurrent();

  function update(patch: Partial<MusicPointsState>): void {
    state = { ...state, ...patch };
    if (isLive()) publish(state);
  }

  /** Once the caller's steps are over, and unless the person has gone by then. */
  function later(task: () => unknown): void {
    setTimeout(() => {
      if (isLive())
        void Promise.resolve()
          .then(task)
          .catch(() => undefined);
    });
  }

  async function run(steps: () => Promise<void>): Promise<void> {
    if (state.busy || !isLive()) return;
    update({ busy: true, error: "" });
    try {
      await steps();
    } catch (error) {
      fail(error);
    } finally {
      update({ busy: false });
    }
  }

  function fail(error: unknown): void {
    const selectedPackageId = null;
    if (openPurchaseOf(scope)) {
      const message = "تعذّر تأكيد النتيجة. افحص الحالة قبل شراء باقة أخرى.";
      update({ selectedPackageId, phase: "pending", error: message });
      return;
    }
    const isStale = error instanceof PointsRefusal && STALE_CATALOG.includes(codeOf(error.reply));
    const phase = PHASE_AFTER_FAILURE[state.phase] ?? state.phase;
    update({
      selectedPackageId,
      phase,
      error: isStale ? "تغيّرت الباقات. جارٍ تحديثها." : errorText(error, FAILED),
    });
    if (isStale) later(onCatalogStale);
  }

  async function ask(action: MusicPointsAction, body: object): Promise<ReplyEnvelope> {
    const reply = await api(action, body);
    if (!isDone(reply)) throw new PointsRefusal(reply);
    return reply;
  }

  async function complete(reply: ReplyEnvelope): Promise<void> {
    await forgetPurchase(storage, scope);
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
    if (reply.state === "completed") {
      await complete(reply);
    } else if (reply.state === "expired_not_executed") {
      await forgetPurchase(storage, scope);
      update({ phase: "form", error: "لم يُنفّذ الشراء. يمكنك اختيار الباقة مجددًا." });
    } else {
      update({ phase: "pending" });
    }
  }

  return {
    /** Takes up a purchase whose outcome was open when the studio was left. */
    restore: () =>
      run(async () => {
        const reference = await findOpenPurchase(storage, scope);
        update({ phase: reference ? "pending" : "form" });
        await askStatus();
      }),

    /** Asks for the price of a package, for the account itself or for that of a customer. */
    preview: (packageId: string, recipientId?: number | null, echo?: PointsCatalogEcho | null) =>
      run(async () => {
        if (openPurchaseOf(scope) || state.phase !== "form") return;
        update({ phase: "quoting", selectedPackageId: packageId, preview: null });
        const requestId = await randomId();
        if (!isLive()) return;
        const recipient = recipientId ? { recipientId } : {};
        const reply = await ask("quote", { requestId, packageId, ...recipient, ...echo });
        if (!isLive()) return;
        if (reply.state === "completed") return complete(reply);
        const preview = readPointsPreview(reply, requestId);
        if (!preview) throw new Error("تعذّر اعتماد بيانات الباقة.");
        update({ phase: "preview", selectedPackageId: null, preview });
      }),

    confirm: () =>
      run(async () => {
        const { phase, preview } = state;
        if (phase !== "preview" || !preview || openPurchaseOf(scope)) return;
        const { id, intentToken, statusToken } = preview;
        const endWork = beginWork();
        try {
          await keepPurchase(storage, scope, { v: 1, id, statusToken });
          update({ phase: "pending", preview: null });
          if (!isLive()) return;
          const reply = await ask("create", { requestId: id, intentToken });
          if (isLive() && reply.state === "completed") await complete(reply);
        } finally {
          endWork();
        }
      }),

    check: () =>
      run(async () => {
        if (now() - checkedAt < CHECK_PAUSE_MS) return;
        checkedAt = now();
        await askStatus();
      }),

    /** Back to the packages. */
    back(): void {
      if (state.busy || openPurchaseOf(scope)) return;
      update({ phase: "form", selectedPackageId: null, preview: null, receipt: null, error: "" });
    },

    close(): void {
      isClosed = true;
    },
  };
}

const PHASE_AFTER_FAILURE: Partial<Record<MusicPointsState["phase"], MusicPointsState["phase"]>> = {
  loading: "blocked",
  quoting: "form",
};

const codeOf = (reply: ReplyEnvelope) => firstText(reply.code, replyData(reply).code);
