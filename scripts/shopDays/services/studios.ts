/*
 * Describes orders for a picture, a song and a spoken advert as `Service` objects that drive the
 * app through Playwright. `order` makes the fields, `open` and `fill` lead the page up to the
 * press that pays, `payButton` finds that press, and `outcomes` pairs what may then be visible
 * with a verdict. The objects hold no state of their own: the fields are passed in and the rest is
 * on the page.
 */
import type { Page } from "@playwright/test";
import { button, openFromMenu, openTab, press } from "../phone";
import type { Service } from "./service";

/** Both studios turn to the library once the server has the order, also with a resumed one of another customer. */
const libraryTab = (page: Page) => page.getByRole("tab", { name: /^المكتبة/, selected: true });

export const picture: Service = {
  name: "picture",
  path: "/api/images/create",
  isListed: true,
  // The number keeps the prompts of different customers apart, which matters as a listed order is
  // only asked about when the very same one returns. For customer 7, `rewrite` turns "… 7" into "…
  // 7.", which is a different text for the same wish.
  order: (_random, customer) => ({ prompt: `محل عطور رقم ${customer}` }),
  rewrite: ({ prompt }) => ({ prompt: `${prompt}.` }),
  hasLastingForm: true,
  open: (page) => openFromMenu(page, "AI"),
  async fill(page, { fields: { prompt = "" } }) {
    await openTab(page, "إنشاء");
    await page.getByLabel("وصف الصورة").fill(prompt);
    // The app reads its stored orders before it knows this one.
    await page.waitForTimeout(500);
    // This button is there only if the app remembers the order, so a new one goes straight on to
    // the price. `isVisible` answers at once, hence the pause before it.
    const check = button(page, "فحص الطلب");
    if (await check.isVisible()) {
      await check.click();
      const isNotPlaced = page.getByText(/لم يُنفذ الطلب/);
      const isBeingSent = page.getByText(/قيد الإرسال/);
      // The made-up replies name an order that the server doesn't know.
      await isNotPlaced
        .or(isBeingSent)
        .or(page.getByText(/تم تحديث|لا يوجد طلب/))
        .waitFor();
      // The wait above ends with one of three kinds of reply. An order still being sent or already
      // known ends the filling here; only "not placed" goes on to a new price.
      if (await isBeingSent.isVisible()) return "still being sent";
      if (!(await isNotPlaced.isVisible())) return "shown";
    }
    await press(page, "عرض السعر");
  },
  payButton: (page) => button(page, "تأكيد الإنشاء"),
  // The library tab comes last, so a visible error or doubt decides before it.
  outcomes: (page) => [
    [page.getByText(/^(تعذر تأكيد النتيجة|.*\n?تعذر تأكيد النتيجة)/), "open"],
    [page.getByText(/رصيدك غير كافٍ|تعذر تنفيذ الطلب/), "refused"],
    [libraryTab(page), "done"],
  ],
};

export const song: Service = {
  name: "song",
  path: "/api/music/cover/create",
  isListed: true,
  order: (_random, customer) => ({ title: `صباح ${customer}`, lyrics: "صباح الخير يا عدن" }),
  // The title stays and the lyrics gain a line, so the two orders differ in one field only.
  rewrite: ({ title = "", lyrics }) => ({ title, lyrics: `${lyrics}\nيا أهل عدن` }),
  hasLastingForm: true,
  open: (page) => press(page, /^أغاني بالذكاء الاصطناعي/),
  async fill(page, { fields: { title = "", lyrics = "" } }) {
    await openTab(page, "إنشاء");
    await openTab(page, "تأليف ذكي");
    await page.getByLabel("عنوان الأغنية").fill(title);
    await page.getByLabel("وصف النمط الموسيقي").fill("عود وإيقاع لحجي");
    await page.getByLabel("محرر كلمات الأغنية").fill(lyrics);
    await press(page, "عرض السعر");
  },
  payButton: (page) => button(page, "تأكيد الإنشاء"),
  outcomes: (page) => [
    [page.getByText(/لم تتأكد نتيجة الطلب/), "open"],
    [libraryTab(page), "done"],
    [page.getByText(/جاري التوليد$/), "pending"],
  ],
  alerts: { "تم استلام الطلب": "pending" },
};

export const advert: Service = {
  name: "spoken advert",
  path: "/api/voice/generate",
  showsOutcomeLater: true,
  // Three of the five endings are empty, so an even pick leaves about 60% of the scripts without a
  // marker.
  order: (random, customer) => ({
    script: `عروض العيد في محل ${customer}${random.pick(["", "", "", " #fail", " #lost"])}`,
  }),
  rewrite: ({ script }) => ({ script: `${script}.` }),
  hasLastingForm: true,
  async open(page) {
    await openTab(page, "الخدمات");
    await press(page, /^الإعلان الصوتي/);
  },
  async fill(page, { fields: { script = "" } }) {
    await page.getByPlaceholder("اكتب نص الإعلان").fill(script);
    await press(page, "عرض السعر وإنشاء الإعلان");
  },
  // Takes the last alert dialog in the page if there are several. The exact name keeps out buttons
  // that merely contain the word.
  payButton: (page) =>
    page.getByRole("alertdialog").last().getByRole("button", { name: "إنشاء", exact: true }),
  // Searches inside the studio only, so the same words elsewhere on the page can't decide the
  // outcome.
  outcomes: (page) => {
    const sheet = page.getByTestId("ai-voice-studio");
    return [
      [sheet.getByText(/استلم الخادم الطلب/), "pending"],
      [sheet.getByText(/تعذر تأكيد النتيجة/), "open"],
      [sheet.getByText(/أُعيد المبلغ|غير كافٍ/), "refused"],
      [sheet.getByRole("button", { name: /تشغيل/ }), "done"],
    ];
  },
};
