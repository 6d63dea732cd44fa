import { errorText } from "../../../lib/errors";
import { text } from "../../../lib/text";
import { captureDrawing } from "../../../platform/drawing";
import type { KeyValueStore } from "../../../platform/storageTypes";
import type { API } from "../../../services/api";
import { orderState } from "../../../services/orderState";
import { refusalReason, replyText, type ReplyEnvelope, withRefusal } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { noteNewOutcome } from "../../../ui/justShown";
import { setAside } from "../setAside";
import { createActionRunner } from "../actionRunner";
import { pendingStatus, transferStorageKey, type PendingTransferRecord } from "./pendingTransfer";
import { transferInput } from "./transferInput";
import {
  INITIAL_TRANSFER_STATE,
  isTransferPreview,
  receiptOf,
  recipientName,
  type CustomerTransferState,
  type TransferStatus,
} from "./transferState";

export interface TransferControllerOptions {
  api: Pick<typeof API, "previewCustomerTransfer" | "executeCustomerTransfer" | "statusCustomerTransfer">;
  storage: Pick<KeyValueStore, "getItem" | "setItem" | "removeItem">;
  scope: AccountScope;
  /** The same account is still signed in. */
  isCurrent: () => boolean;
  /** Resolves as soon as the app is in front. */
  untilInFront: () => Promise<void>;
  /** Resolves once the app was in front long enough for the agent to read an outcome that has just appeared. */
  untilRead: () => Promise<void>;
  /** Asks whether to start a new transfer although the outcome of the last one can't be found out. */
  mayStartOver: () => Promise<boolean>;
  publish: (state: CustomerTransferState) => void;
  onComplete?: (status: TransferStatus) => void;
  /** Nothing was transferred. The log may still list it as pending, and another phone may have spent the balance. */
  onNotExecuted?: () => void;
}

export type TransferController = ReturnType<typeof createTransferController>;

const UNREADABLE = "تعذّر قراءة مرجع التحويل المحفوظ. يرجى التواصل مع الإدارة للتحقق من النتيجة.";
const PREVIEW_FAILED = "تعذّر التحقق من بيانات التحويل.";
const NOT_STORED = "تعذّر حفظ مرجع التحويل بأمان. لم يُرسل الطلب.";
const NOT_EXECUTED = "لم يُنفّذ التحويل ولم يُخصم رصيد. يمكنك مراجعة البيانات مجددًا.";
const UNDECIDED = "لم تتأكد النتيجة بعد. تحقق من حالة التحويل قبل إجراء تحويل جديد.";
const CHECK_FAILED = "تعذّر تأكيد نتيجة التحويل. تحقق من الاتصال ثم افحص الحالة.";
const FAILED = "تعذّر إتمام الطلب الآن.";

/** The open transfers that were confirmed since the app started. A new screen finds them here before they are stored. */
const confirmedTransfers = new Map<AccountScope, PendingTransferRecord>();

/**
 * Takes one account's transfer from the form to its outcome. The status token is stored before the transfer is sent.
 * Only the server's status reply decides the outcome. Until then no other transfer can begin, and none is sent again.
 */
export function createTransferController(options: TransferControllerOptions) {
  const { api, storage, scope } = options;
  const storageKey = transferStorageKey(scope);
  let state = INITIAL_TRANSFER_STATE;
  let pending: PendingTransferRecord | null = null;
  /** The account number of the transfer under review. */
  let recipientId = 0;
  /** Why the server refused the transfer; empty if it gave no reason. */
  let refusal = "";
  let closed = false;

  const isCurrent = () => !closed && options.isCurrent();
  const run = createActionRunner({ isCurrent, change, showFailure });
  const isWaiting = () => pending !== null || confirmedTransfers.has(scope);

  function change(changes: Partial<CustomerTransferState>): void {
    state = { ...state, ...changes };
    if (isCurrent()) options.publish(state);
  }

  function showFailure(error: unknown): void {
    if (pending) return change({ phase: "pending", error: CHECK_FAILED });
    const phase = state.phase === "loading" ? "blocked" : state.phase;
    change({ phase, error: errorText(error, FAILED) });
  }

  async function remember(record: PendingTransferRecord): Promise<void> {
    pending = record;
    confirmedTransfers.set(scope, record);
    try {
      await storage.setItem(storageKey, JSON.stringify(record));
    } catch {
      forget();
      throw new Error(NOT_STORED);
    }
  }

  function forget(): void {
    pending = null;
    confirmedTransfers.delete(scope);
  }

  /** Asks for the pending transfer's outcome. It stays pending unless the reply is final. */
  async function checkStatus(): Promise<void> {
    if (!pending || !isCurrent()) return;
    const reply = await api.statusCustomerTransfer({ statusToken: pending.statusToken });
    if (!isCurrent()) return;

    if (reply.state === "completed" && reply.success === true) {
      await showOutcome({ phase: "completed", receipt: receiptOf(reply, pending), error: "" });
      if (options.isCurrent()) options.onComplete?.(reply);
    } else if (reply.state === "expired_not_executed") {
      await showOutcome({ phase: "form", error: withRefusal(refusal, NOT_EXECUTED) });
      if (options.isCurrent()) options.onNotExecuted?.();
    } else {
      change({ phase: "pending", error: replyText(reply, withRefusal(refusal, UNDECIDED)) });
    }
  }

  /** Shows the outcome and keeps the transfer until the app is in front: an agent who missed it might transfer again. */
  async function showOutcome(outcome: Partial<CustomerTransferState>): Promise<void> {
    change(outcome);
    noteNewOutcome();
    await options.untilInFront();
    if (closed) return;
    forget();
    void forgetStored();
  }

  /** Until the outcome was read, the record stays: the app may end, or Android may destroy the screen. */
  async function forgetStored(): Promise<void> {
    const isScreenIntact = captureDrawing();
    await options.untilRead();
    if (!isWaiting() && isScreenIntact()) await storage.removeItem(storageKey).catch(() => undefined);
  }

  return {
    /** Continues the transfer that an earlier screen or run of the app left open. */
    load: () =>
      run(async () => {
        const stored = await storage.getItem(storageKey);
        pending = confirmedTransfers.get(scope) ?? pendingStatus(stored);
        const isUnreadable = Boolean(stored) && !pending;
        change({ isUnreadable });
        if (isUnreadable) throw new Error(UNREADABLE);
        change({ phase: pending ? "pending" : "form", awaited: pending });
        await checkStatus();
      }),

    /** Lets the agent start a new transfer although the stored record can't be read. */
    startOver: () =>
      run(async () => {
        const stored = await storage.getItem(storageKey);
        if (!state.isUnreadable || !stored) return;
        if (!(await options.mayStartOver())) throw new Error(UNREADABLE);
        if (!isCurrent()) return;
        await setAside(storage, storageKey, stored);
        change({ phase: "form", isUnreadable: false });
      }),

    preview: (recipientText: string, amountText: string) =>
      run(async () => {
        if (state.phase !== "form" || isWaiting()) return;
        const request = transferInput(recipientText, amountText);
        recipientId = request.recipientId;
        const reply = await api.previewCustomerTransfer(request);
        if (!isTransferPreview(reply)) {
          if (options.isCurrent()) options.onNotExecuted?.();
          throw new Error(replyText(reply, PREVIEW_FAILED));
        }
        change({ phase: "preview", preview: reply });
      }),

    confirm: () =>
      run(async () => {
        const { phase, preview } = state;
        if (phase !== "preview" || !preview || isWaiting()) return;
        const { statusToken, amount } = preview;
        const recipient = recipientName(preview, `الحساب ${recipientId}`);
        await remember({ v: 1, statusToken, recipient, amount: text(amount) });
        change({ phase: "pending", preview: null, awaited: pending });
        if (!isCurrent()) return;
        // The reply can get lost, so the status check decides the outcome. The reply only has the reason of a refusal.
        const { intentToken } = preview;
        refusal = await api.executeCustomerTransfer({ intentToken }).then(reasonIn, () => "");
        await checkStatus();
      }),

    /** For the button and the return to the app. */
    async check(): Promise<void> {
      // Without an open transfer, the error text must stay, and `run` would clear it.
      if (pending) await run(checkStatus);
    },

    /** Back to the form, from the review or from a completed transfer. */
    edit(): void {
      if (state.busy || isWaiting()) return;
      change({ phase: "form", preview: null, receipt: null, error: "" });
    },

    /** An open transfer stays stored for the next controller of the account. */
    close(): void {
      closed = true;
    },

    getState: () => state,
  };
}

/** Why the transfer or its request was refused, in the server's words; else empty. */
function reasonIn(reply: ReplyEnvelope): string {
  const state = orderState(reply);
  if (state === "refused") return replyText(reply, "");
  return state === "open" ? refusalReason(reply) : "";
}
