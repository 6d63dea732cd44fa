/*
 * Checks the wording of a line summary: the main figure and badge for several shapes of operator
 * data, then the chips and their order.
 */
import { plain } from "../../../lib/testing/plain";
import { summarizeLine } from "./lineSummary";
import { IDLE_QUERY } from "./queryInfo";

/**
 * Builds on a successful query with idle defaults; fields in the second argument override them.
 */
const line = (data: object, query = {}) =>
  summarizeLine({ ...data }, { ...IDLE_QUERY, state: "success", ...query });

// Remain wins over Credit even at 0. An empty ExpDate still makes a package line, whose blank
// Remain gives a dash instead of falling through to avblnce. The yemen4g case ignores its loan.
test.each([
  [{ Credit: "1,250.5", LoanStatus: 1, LoanAmount: 300 }, "الرصيد الأساسي", "1,250.5", "ر.ي", "سلفة 300 ر.ي"],
  [
    { Credit: "1,250.5", LoanStatus: 1, LoanAmount: "1,500" },
    "الرصيد الأساسي",
    "1,250.5",
    "ر.ي",
    "سلفة 1,500 ر.ي",
  ],
  [{ CurBal: "abc", LoanStatus: null }, "الرصيد الأساسي", "abc", "ر.ي", "بدون سلفة"],
  [{ Remain: 0, Credit: 5 }, "الرصيد المتبقي", "0", "", "تم التحقق"],
  [{ Remain: " ", avblnce: "12 GB", ExpDate: "" }, "المتبقي من الباقة", "—", "", "تم التحقق"],
  [
    { avblnce: "12 GB", providerNetwork: "yemen4g", LoanStatus: 1, LoanAmount: 300 },
    "المتبقي من الباقة",
    "12 GB",
    "",
    "تم التحقق",
  ],
  [{}, "معلومات الرقم", "متاحة", "", "تم التحقق"],
])("%j", (data, label, value, unit, badge) => {
  const summary = line(data);
  expect(summary).toMatchObject({ label, value, unit });
  expect(plain(summary.badge.text)).toBe(badge);
});

test("the chips name the account, the technologies and, on package lines, the package", () => {
  const query = { accountType: "PREPAID", techBadges: ["4G", "none", "", null, "VoLTE"] };
  const texts = (data: object) => line(data, query).chips.map((chip) => plain(chip.text));
  // CallBal alone doesn't make a package line, so its 1,500 appears only in the second case.
  expect(texts({ CallBal: 1500 })).toEqual(["دفع مسبق", "4G", "VoLTE"]);
  expect(texts({ PackageName: "فورجي 10", ExpDate: "2025-02-01 10:00", CallBal: 1500 })).toEqual([
    "دفع مسبق",
    "4G",
    "VoLTE",
    "فورجي 10",
    "2025-02-01 10:00",
    "1,500 ر.ي",
  ]);
});
