/*
 * Stands between the customer's forms and the book: it checks what was entered, asks for
 * confirmation where a change needs one, and then writes. The handlers all end in `write`, which
 * runs one save at a time, calls `onSaved` on success and shows the handler's own failure text
 * otherwise. They return before anything is saved, so a caller learns of success only through
 * `onSaved`.
 */
import { useState } from "react";
import { publicMediaError } from "../../../files/publicMediaError";
import { askInAlert } from "../../../frame/askInAlert";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { unbroken } from "../../../lib/display";
import { formatMoney } from "../../../lib/money";
import { showAlert } from "../../../platform/alert";
import { dismissKeyboard } from "../../../platform/keyboard";
import { captureOwner } from "../../../services/session/owner";
import { getCustomerKey } from "../model/customers";
import { DEBT_MESSAGES } from "../model/entries";
import type { DebtorSummary } from "../model/summaries";
import type { DebtAccountLedger } from "../useDebtAccountLedger";

/**
 * One name for each button. The two kinds of payment are told apart although both go through
 * `pay`, because each has a button that shows its own progress.
 */
type Change = "payment" | "fullPayment" | "debt" | "archive" | "restore" | "delete";

interface ManualDebt {
  /**
   * Already parsed; 0 or less is refused before the write.
   */
  amount: number;
  description: string;
  phone: string;
}

const CANCEL = { text: "إلغاء", style: "cancel" } as const;

/**
 * What the agent records for one customer. Only one change is written at a time, so that a second press records
 * nothing twice. `onSaved` is called once the change is in the book.
 */
export function useCustomerChanges(book: DebtAccountLedger) {
  const [isWriting, runAlone] = useOneAtATime();
  // Separate from `runAlone`, because `pay` starts its write from inside the question's task,
  // which still holds this guard then. `isWriting` stays false while the question is open.
  const [, askAlone] = useOneAtATime();
  // Keeps its last value when a write ends: after a payment it is still "payment". `running`
  // therefore gives it out only while `isWriting` is true.
  const [change, setChange] = useState<Change | null>(null);

  // Takes the save as a function, so that nothing starts before the guard admits it.
  function write(
    name: Change,
    save: () => Promise<unknown>,
    failure: [string, string],
    onSaved?: () => void,
  ) {
    void runAlone(async () => {
      // Set inside the guarded task, so a press that is not admitted cannot rename the change that
      // is running.
      setChange(name);
      // Taken before the wait, so that the check in the `catch` refers to the owner who started
      // the write. If that check fails, the alert is left out.
      const isSameOwner = captureOwner();
      try {
        await save();
        // Reached only when the save has resolved. After a failure the forms keep their text and
        // the sheet stays open.
        onSaved?.();
      } catch (error) {
        const [title, message] = failure;
        if (isSameOwner()) showAlert(title, publicMediaError(error, message));
      }
    });
  }

  // Both kinds of payment become the same cash record and differ in the note. `onSaved` is
  // optional because a full payment has no field to empty.
  function pay(name: Change, customer: DebtorSummary, amount: number, note: string, onSaved?: () => void) {
    const payment = { customerName: customer.name, amount, note, method: "cash" };
    write(name, () => book.addPayment(payment), ["تعذر التسديد", "تعذر تسجيل الدفعة."], onSaved);
  }

  return {
    isWriting,
    /** What is being written now, to be shown on its button. */
    running: isWriting ? change : null,

    handlePartialPay(customer: DebtorSummary, amount: number, onSaved: () => void): void {
      dismissKeyboard();
      // With a balance of 1000, an amount of 0 is refused as invalid and 1200 as too high, while
      // 1000 itself is accepted.
      if (amount <= 0) showAlert("تنبيه", DEBT_MESSAGES.INVALID_PAYMENT_AMOUNT);
      else if (amount > customer.balance) showAlert("تنبيه", DEBT_MESSAGES.PAYMENT_EXCEEDS_BALANCE);
      else pay("payment", customer, amount, "دفعة", onSaved);
    },

    handleFullPay(customer: DebtorSummary): void {
      // Read once at the press: the sum named in the question is the sum recorded, even if the
      // customer's figures change while the question is open.
      const { name, balance } = customer;
      const amount = unbroken(`${formatMoney(balance)} ر.ي`);
      // After two quick presses, a second question would ask about a debt that is already paid.
      void askAlone(async () => {
        const isSure = await askInAlert("تسديد كامل", `سيتم تسجيل دفعة بقيمة ${amount} لتسديد دين ${name}.`, [
          { ...CANCEL, answer: false },
          { text: "تسديد", answer: true },
        ]);
        if (isSure) pay("fullPayment", customer, balance, "تسديد كامل");
      });
    },

    handleIncreaseDebt(customerName: string, debt: ManualDebt, onSaved: () => void): void {
      dismissKeyboard();
      const { amount, phone } = debt;
      // Trimmed before the fallbacks below, so a description of spaces counts as none.
      const description = debt.description.trim();
      // Tests the key and not the text, so a name that leaves no key is refused even if something
      // was typed.
      const hasName = getCustomerKey(customerName) !== "";
      // A missing name is reported first; with neither a name nor an amount, the message is about
      // the name.
      if (!hasName || amount <= 0) {
        showAlert("تنبيه", DEBT_MESSAGES[hasName ? "INVALID_DEBT_AMOUNT" : "INVALID_CUSTOMER_NAME"]);
        return;
      }
      const label = "إضافة دين يدوية";
      // The description serves as title and note at once. Without it, both name fields take the
      // general label and the note stays empty.
      const item = {
        customerName,
        phone,
        amount,
        serviceName: description || label,
        pkgName: description || label,
        operationKind: "manual",
        operationLabel: label,
        source: "debts_screen_manual",
        note: description,
      };
      write("debt", () => book.addDebtItem(item), ["تعذر إضافة الدين", "تعذر إضافة الدين."], onSaved);
    },

    handleArchiveCustomer({ name, customerKey }: DebtorSummary, onSaved: () => void): void {
      // Only the alert's button calls this, so no write is under way while the question is open.
      // The book finds the customer by `customerKey`; the name is just for the text.
      const archive = () =>
        write(
          "archive",
          () => book.archiveCustomer(customerKey),
          ["تعذرت الأرشفة", "لم يُنقل العميل إلى المؤرشفة. حاول مرة أخرى."],
          onSaved,
        );
      showAlert("أرشفة العميل", `سيتم نقل ${name} إلى المؤرشفة مع بقاء سجلاته محفوظة. هل تريد المتابعة؟`, [
        CANCEL,
        { text: "أرشفة", onPress: archive },
      ]);
    },

    handleRestoreCustomer({ name, customerKey }: DebtorSummary, onSaved: () => void): void {
      const restore = () =>
        write(
          "restore",
          () => book.restoreCustomer(customerKey),
          ["تعذر إلغاء الأرشفة", "لم يُرجع العميل إلى الدفتر. حاول مرة أخرى."],
          onSaved,
        );
      showAlert("إلغاء الأرشفة", `سيتم إرجاع ${name} إلى الدفتر النشط.`, [
        CANCEL,
        { text: "إرجاع", onPress: restore },
      ]);
    },

    handleDeleteCustomerDebts({ name, customerKey }: DebtorSummary, onSaved: () => void): void {
      const deleteDebts = () =>
        write(
          "delete",
          () => book.deleteCustomerLedgerDebtsKeepProfile(customerKey),
          ["تعذر حذف الديون", "لم تُحذف ديون العميل. حاول مرة أخرى."],
          onSaved,
        );
      // The second of two questions: the first alert leads here, and only this one's button leads
      // to `deleteDebts`. Cancelling either leaves the book as it is.
      const askAgain = () =>
        showAlert(
          "تأكيد الحذف",
          "هذا الإجراء سيجعل رصيد العميل صفرًا ويحذف سجلات الدين والدفعات الخاصة به من الدفتر الحالي.",
          [CANCEL, { text: "حذف الديون", style: "destructive", onPress: deleteDebts }],
        );
      showAlert(
        "حذف ديون العميل",
        `سيتم حذف ديون ودفعات ${name} من الدفتر، مع الاحتفاظ بالاسم والأرقام للاقتراح لاحقًا. إن كان قد سدد ما عليه فاستخدم «أرشفة العميل» بدل الحذف. وإن دمجت لاحقًا ملفًا فيه هذه الديون فستعود.`,
        [CANCEL, { text: "متابعة", style: "destructive", onPress: askAgain }],
      );
    },
  };
}

/**
 * Derived from the hook, so a changed handler is checked at once in the forms and sheets that use
 * it.
 */
export type CustomerChanges = ReturnType<typeof useCustomerChanges>;
