/*
 * Describes four digital services by the same set of parts: a random order, the way to its form,
 * the filling, the button that pays and the signs of a result. A form has to be opened before it
 * is filled, and filling stops short of paying. The signs are tried in the order of their list and
 * the first visible one decides, so specific signs stand before general ones.
 */
import { button, openFromMenu, openTab, press } from "../phone";
import type { Service } from "./service";

export const gameTopup: Service = {
  name: "game top-up",
  path: "/api/digital/execute",
  // Customer 7 with the ending "11" gives the player 50000711. The customer's number keeps new
  // orders for different customers apart.
  order: (random, customer) => ({
    player: `5${String(customer).padStart(5, "0")}${random.pick(["11", "12", "13", "02", "05", "08"])}`,
    product: random.pick(["60 شدة", "325 شدة"]),
  }),
  // Writes 50000711 as "500 00711" behind a space and a direction mark, and switches to the other
  // product. The player stays the same, but the fields no longer equal those of the earlier order.
  rewrite: ({ player = "", product = "" }) => ({
    player: ` \u200F${player.slice(0, 3)} ${player.slice(3)}`,
    product: product === "60 شدة" ? "325 شدة" : "60 شدة",
  }),
  // Dropping all but the digits makes the rewritten player equal to the plain one, so the two
  // orders count as being about the same player.
  subject: ({ player = "" }) => player.replace(/\D/g, ""),
  hasLastingForm: true,
  async open(page) {
    await openTab(page, "الخدمات");
    await press(page, /^الألعاب والشات/);
    await press(page, /^ببجي موبايل/);
  },
  async fill(page, { fields: { player = "", product = "" } }) {
    const sheet = page.getByTestId("game-order-sheet");
    await sheet.getByRole("textbox").first().fill(player);
    await sheet.getByRole("radio", { name: product, exact: true }).click();
    await press(page, "متابعة التأكيد");
  },
  payButton: (page) => button(page, "تأكيد التنفيذ"),
  outcomes: (page) => {
    const sheet = page.getByTestId("digital-quote-confirm");
    // The sheet counts as finished only once it has the button "تم". Before that, none of the
    // three signs below can match. The last one matches any finished sheet, so it must follow the
    // other two.
    const isOver = sheet.filter({ has: page.getByRole("button", { name: "تم", exact: true }) });
    return [
      [isOver.getByText("تم تنفيذ الطلب بنجاح."), "done"],
      [isOver.getByText(/تحقق من سجل العمليات/), "open"],
      [isOver, "refused"],
    ];
  },
};

export const store: Service = {
  name: "digital store",
  path: "/api/ozmostore/execute",
  // Nothing here depends on the customer, so two new orders can turn out equal by chance. Quantity
  // 1 is listed twice and comes up in 2 of 9 picks.
  order: (random) => ({
    product: random.pick(["بطاقة هدايا 10 دولار", "بطاقة هدايا 25 دولار"]),
    quantity: String(random.pick([1, 1, 7, 8, 9, 2, 3, 4, 5])),
  }),
  async open(page) {
    await openTab(page, "الخدمات");
    await page.getByText("المنتجات الرقمية").click();
  },
  async fill(page, { fields: { product = "", quantity = "" } }) {
    await page.getByPlaceholder("ابحث عن منتج").fill(product);
    // The name only has to begin with the product, so the button may hold further text.
    await press(page, new RegExp(`^${product}`));
    await page.getByLabel("الكمية").fill(quantity);
    await press(page, "عرض السعر");
  },
  payButton: (page) => button(page, "تأكيد الشراء"),
  outcomes: (page) => [
    [page.getByText(/الطلب قيد التحقق\. راجع طلباتي/), "pending"],
    [page.getByText(/النتيجة غير مؤكدة/), "open"],
    [page.getByRole("button", { name: /نسخ البيانات/ }), "done"],
    [page.getByText("تم تنفيذ الطلب بنجاح."), "done"],
    [page.getByText(/استرجاع|غير متوفرة/), "refused"],
  ],
};

export const marketing: Service = {
  name: "marketing",
  path: "/api/smm/order",
  isListed: true,
  order: (random, customer) => ({
    link: `https://instagram.com/shop.${customer}`,
    quantity: String(1000 + random.pick([10, 20, 30, 8, 9])),
  }),
  // Only the spelling of the link changes. Without a subject to compare, an open order for any
  // link on this path may be asked about.
  rewrite: ({ link = "", quantity = "" }) => ({ link: `${link}/?igsh=again`, quantity }),
  open: (page) => openFromMenu(page, "السوشيال"),
  async fill(page, { fields: { link = "", quantity = "" } }) {
    await page.getByPlaceholder("ابحث عن خدمة").fill("ضمان سنه");
    await press(page, /^متابعين انستجرام عرب - ضمان سنة/);
    await page.getByPlaceholder("رابط الحساب أو المنشور").fill(link);
    await page.getByLabel("الكمية").fill(quantity);
    await press(page, "عرض السعر النهائي");
  },
  payButton: (page) => button(page, "تأكيد وتنفيذ"),
  // The page itself only shows success. The other verdicts come from the titles of the alerts
  // below.
  outcomes: (page) => [[page.getByText("المبلغ المحتسب"), "done"]],
  alerts: {
    "لم يتأكد الرد": "open",
    "تعذر التنفيذ": "refused",
    "تم الاسترجاع": "refused",
    "تم استلام الطلب": "pending",
  },
};

export const virtualNumber: Service = {
  name: "virtual number",
  path: "/api/virtual-numbers/order",
  isListed: true,
  order: (random) => ({ country: random.pick(["غانا", "مصر", "كندا", "الفلبين"]) }),
  // An open purchase for one country isn't taken for an earlier order of another.
  subject: ({ country = "" }) => country,
  open: (page) => openFromMenu(page, "الأرقام"),
  fill: (page, { fields: { country = "" } }) => page.getByRole("radio", { name: country }).click(),
  payButton: (page) => button(page, "شراء الرقم"),
  // The heading of the latest orders is the weakest sign. Placed higher, it would win over the
  // open outcome whenever both are visible.
  outcomes: (page, { fields: { country } }) => [
    [page.getByText("بانتظار وصول الكود"), "done"],
    // Also names earlier purchases, beside the number that has just been bought.
    [page.getByText(new RegExp(`لم يتأكد شراء.*${country}`)), "open"],
    // A resumed purchase may have its code already.
    [page.getByText("آخر الطلبات"), "done"],
  ],
  alerts: { "تعذر الطلب": "refused", "تم استلام الطلب": "pending" },
};
