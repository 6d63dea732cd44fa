import type { Page } from "@playwright/test";
import { button, press } from "../phone";
import type { Service } from "./service";

/** Every account of the sandbox has it. */
const PASSWORD = "sarvo1234";

/** Only the outcome of an earlier order, which the server has refused to repeat, is shown in the form. */
const outcomes = (page: Page): ReturnType<Service["outcomes"]> => [
  [page.getByText(/لم تظهر نتيجة الطلب السابق/), "open"],
];

export const exchange: Service = {
  name: "dollars exchanged",
  path: "/api/crypto/v2/fx/execute",
  order: (random) => ({ dollars: String(random.whole(4, 30)) }),
  async open(page) {
    await press(page, "كريبتو");
    await press(page, "مصارفة");
  },
  async fill(page, { fields: { dollars = "" } }) {
    await page.getByLabel("المبلغ المراد تحويله").fill(dollars);
    await press(page, "عرض السعر");
  },
  payButton: (page) => button(page, "تأكيد المصارفة"),
  outcomes,
  alerts: { "تمت المصارفة": "done", "العملية قيد التحقق": "open" },
};

export const send: Service = {
  name: "dollars sent",
  path: "/api/crypto/v2/send",
  // The sandbox treats 8 and 9 in a special way: no final result, and a lost reply.
  order: (random) => ({ dollars: String(random.pick([8, 9, 10, 11, 12])) }),
  async open(page) {
    await press(page, "كريبتو");
    await press(page, "إرسال");
  },
  async fill(page, { fields: { dollars = "" } }) {
    await page.getByRole("radio", { name: "USDT" }).first().click();
    await page.getByLabel("المبلغ بالدولار").fill(dollars);
    await page.getByLabel("عنوان المستلم").fill("TQn9Y2khEsLJW1ChVWFMSMeRDow5KcbLSE");
    await press(page, "حساب التكلفة");
    await page.getByLabel("كلمة المرور الحالية").fill(PASSWORD);
  },
  payButton: (page) => button(page, "تأكيد الإرسال"),
  outcomes,
  alerts: { "تم إرسال الطلب": "done", "العملية قيد التحقق": "open" },
};
