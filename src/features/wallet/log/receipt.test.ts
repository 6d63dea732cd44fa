/*
 * Pins down what a customer reads on a receipt, in its text form and in its HTML form. Server rows
 * go through normalizeServerOperation first, as the builders take normalized records. The cases
 * cover the exact text, escaping, the wallet wording and the tick.
 */
import { rialsText } from "../../../lib/money";
import { plain } from "../../../lib/testing/plain";
import { normalizeServerOperation } from "../../../services/operations/ledger";
import { buildReceiptHtml, buildReceiptText } from "./receipt";

/**
 * The server time 18:05 comes out as 21:05 on the receipt, three hours later. The angle brackets
 * in the title are there to test escaping.
 */
const row = {
  ts: "2025-03-04 18:05:00",
  category: "telecom",
  target: "771234567",
  title: "باقة <4G>",
  amount_yer: 1500,
};

it("writes the customer's receipt as text", () => {
  expect(plain(buildReceiptText(normalizeServerOperation({ ...row, status: "canceled" }), null))).toBe(
    [
      "إيصال عملية - Sarvo",
      "مرجع العملية: ---",
      "الوكيل: ---",
      "العميل / الهدف: 771234567",
      "الخدمة: باقة <4G>",
      "التأثير المالي: خصم من الرصيد",
      "الحالة: ملغاة",
      "المبلغ: 1,500 ر.ي",
      "التاريخ: 04/03/2025, 21:05",
      "",
      "تم إنشاء هذا الإيصال من تطبيق سارفو للخدمات الرقمية.",
    ].join("\n"),
  );
});

it("prints names as text, never as markup, and a wallet customer as Arabic", () => {
  const html = buildReceiptHtml(normalizeServerOperation(row), { name: "<b>النور</b> & 'أولاده'" });
  expect(html).toContain("&lt;b&gt;النور&lt;/b&gt; &amp; &#039;أولاده&#039;");
  expect(html).toContain("باقة &lt;4G&gt;");
  expect(html).toContain("رقم العميل");
  expect(html).toContain(rialsText(1500, 3));

  const transfer = buildReceiptHtml(
    normalizeServerOperation({ ...row, category: "wallet", target: "علي" }),
    null,
  );
  // The label and the value stand on separate lines of the markup, hence the \s* between them.
  expect(transfer).toMatch(/العميل \/ الهدف<\/div>\s*<div class="value ar">علي</);
});

it("only a successful operation gets a tick", () => {
  const printed = (status: string) => buildReceiptHtml(normalizeServerOperation({ ...row, status }), null);
  expect(printed("success")).toContain('<div class="mark">');
  // The pattern includes the attribute name because the page's stylesheet also contains the word
  // mark.
  expect(["failed", "pending", "canceled"].map(printed).join()).not.toMatch(/class="mark"|amount done/);
});
