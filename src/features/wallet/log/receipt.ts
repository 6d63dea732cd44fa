/*
 * Turns one operation record into a receipt, either as plain text to send or as a complete HTML
 * page to print. Both builders start from readReceipt, so the two forms agree on status, amount
 * and date. Values from the record or the user enter the HTML through receiptHtmlRow, escapeHtml
 * or numberSpan, and a new value has to take the same way, because titles and names may contain
 * markup characters.
 */
import { escapeHtml, NUMBER_STYLE, numberSpan } from "../../../lib/html";
import { digitsOnly, text } from "../../../lib/text";
import type { UserInfo } from "../../../services/account/userInfo";
import type { OperationRecord } from "../../../services/operations/ledger";
import { publicOperationReference } from "../../../services/operations/references";
import { statusLabelFromKey } from "../../../services/operations/statusLabels";
import { formatDateTime, movedMoney } from "../formats";
import { getLocalStatusKey } from "./receiptStatus";

/** The details of an operation that the agent's customer may see. */
export interface OperationReceipt {
  reference: string;
  /**
   * Kept as text because it may be a phone number or, for a wallet operation, a person's name.
   */
  target: string;
  service: string;
  effect: string;
  status: string;
  /**
   * True just for the status key "success". It decides on the tick and the green amount, so a
   * refunded or pending operation gets neither.
   */
  isDone: boolean;
  /**
   * Already formatted with its currency, such as "1,500 ر.ي", so the builders must not format it
   * again.
   */
  amount: string;
  date: string;
}

/**
 * Missing details become dashes, so that the receipt has no label without a value. The target
 * falls back to the digits of the phone number first, and the effect falls back from type to kind.
 * The service name has no such fallback here.
 */
function readReceipt(operation: OperationRecord): OperationReceipt {
  // Read once and used for both the label and isDone, so the wording can't contradict the tick.
  const status = getLocalStatusKey(operation);
  return {
    reference: publicOperationReference(operation) || "---",
    target: text(operation.target) || digitsOnly(operation.phone) || "---",
    service: operation.pkgName,
    effect: operation.type || operation.kind || "---",
    status: statusLabelFromKey(status),
    isDone: status === "success",
    amount: movedMoney(operation),
    date: formatDateTime(operation.timestamp),
  };
}

/**
 * Nothing is escaped here: a title such as "باقة <4G>" must reach the reader unchanged. Without a
 * user name the agent's line shows dashes, whereas the HTML form prints the brand name there.
 */
export function buildReceiptText(operation: OperationRecord, user: UserInfo | null): string {
  const receipt = readReceipt(operation);
  return [
    "إيصال عملية - Sarvo",
    `مرجع العملية: ${receipt.reference}`,
    `الوكيل: ${text(user?.name) || "---"}`,
    `العميل / الهدف: ${receipt.target}`,
    `الخدمة: ${receipt.service}`,
    `التأثير المالي: ${receipt.effect}`,
    `الحالة: ${receipt.status}`,
    `المبلغ: ${receipt.amount}`,
    `التاريخ: ${receipt.date}`,
    "",
    "تم إنشاء هذا الإيصال من تطبيق سارفو للخدمات الرقمية.",
  ].join("\n");
}

/**
 * Builds one label and value line of the HTML receipt. The label and the value are escaped or
 * wrapped here, so callers pass them raw; escaping them beforehand would print the entities. The
 * extraClass goes into the attribute as it is, so pass fixed class names.
 */
export function receiptHtmlRow(label: string, value: unknown, numeric = false, extraClass = ""): string {
  // The "ar" class aligns Arabic text to the right, while numbers keep the left alignment of
  // "value". A numeric row with "amount done" gets "value amount done"; a plain text row gets
  // "value ar", with the trailing space trimmed.
  const kind = numeric ? "value" : "value ar";
  const content = numeric ? numberSpan(value) : escapeHtml(value);
  return `<div class="row">
  <div class="label">${escapeHtml(label)}</div>
  <div class="${`${kind} ${extraClass}`.trim()}">${content}</div>
</div>`;
}

/**
 * The styles are inlined, so the page needs no stylesheet beside it when it is printed.
 */
export function buildReceiptHtml(operation: OperationRecord, user: UserInfo | null): string {
  const receipt = readReceipt(operation);
  // A wallet target can be a name, so its row gets the wider label and Arabic alignment. Targets
  // of other categories are labelled and laid out as numbers.
  const isWallet = operation.category === "wallet";
  return `<!doctype html>
<html lang="ar" dir="rtl">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>إيصال عملية</title>
<style>${STYLE}</style>
</head>
<body>
<main class="card">
<header>
  <div class="heading">
    <div><h1>إيصال عملية</h1><p>Sarvo Services</p></div>
    ${receipt.isDone ? '<div class="mark">✓</div>' : ""}
  </div>
  <p>مرجع العملية: ${numberSpan(receipt.reference)}</p>
</header>
<div class="status">${escapeHtml(receipt.status)}</div>
${receiptHtmlRow("الوكيل", text(user?.name) || "Sarvo")}
${receiptHtmlRow(isWallet ? "العميل / الهدف" : "رقم العميل", receipt.target, !isWallet)}
${receiptHtmlRow("الخدمة", receipt.service)}
${receiptHtmlRow("التأثير المالي", receipt.effect)}
${receiptHtmlRow("المبلغ", receipt.amount, true, receipt.isDone ? "amount done" : "amount")}
${receiptHtmlRow("التاريخ", receipt.date, true)}
${receiptHtmlRow("مرجع العملية", receipt.reference, true)}
<div class="notice">احتفظ بمرجع العملية للمراجعة أو الاستعلام عن حالة العملية.</div>
</main>
</body>
</html>`;
}

/**
 * A constant declared below its user works because the builder reads it when called, after the
 * module has loaded. Calling the builder while this module is still loading would throw.
 */
const STYLE = `
@page { size: A4; margin: 18mm; }
* { box-sizing: border-box; }
body {
  margin: 0; direction: rtl; color: #0e1422; font: 16px/1.6 system-ui, "Noto Sans Arabic", sans-serif;
  -webkit-print-color-adjust: exact; print-color-adjust: exact;
}
${NUMBER_STYLE}
.card { max-width: 720px; margin: 0 auto; border: 1px solid #d5dae6; border-radius: 20px; overflow: hidden; }
header { padding: 24px 28px; background: #5848e5; color: #fff; }
header h1 { margin: 0; font-size: 26px; }
header p { margin: 4px 0 0; }
.heading { display: flex; justify-content: space-between; align-items: center; }
.mark { width: 52px; height: 52px; border-radius: 14px; background: #fff; color: #066c4d; font-size: 28px; line-height: 52px; text-align: center; }
.status { margin: 20px 28px 8px; padding: 10px; border-radius: 12px; background: #e8ebf3; font-weight: 800; text-align: center; }
.row { display: grid; grid-template-columns: 38% 62%; margin: 0 28px; padding: 12px 0; border-bottom: 1px solid #e3e7f0; }
.label { color: #59647a; }
.value { font-weight: 700; text-align: left; overflow-wrap: anywhere; }
.value.ar { text-align: right; }
.amount { font-size: 22px; }
.done { color: #066c4d; }
.notice { margin: 20px 28px 28px; padding: 12px; border-radius: 12px; background: #f5f6fa; color: #59647a; text-align: center; }
`;
