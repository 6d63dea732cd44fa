/*
 * Checks the way of an order from the wanted voices to its notices: reading and writing the voices
 * in the instructions, turning them into song settings, choosing the open order to ask about, and
 * telling the user how it ended. The tables hold the edge cases, and their expected texts are
 * exact except for the success notices, which are matched by a part.
 */
import { assistantRecoveryOrder, matchingAssistantOrder } from "./assistantOrder";
import { musicAssistantFailureDetails, musicAssistantSuccessNotice } from "./orderNotices";
import { assistantInstructions, assistantPreferences } from "./vocalPreferences";
import { assistantVocalSettings } from "./vocalSettings";

describe("the wanted voices", () => {
  // An unknown voice such as "bass" makes the whole text count as details, even though its second
  // line is valid. "mental" shows that a backing which merely starts with "men" doesn't count.
  it.each([
    ["", "auto", "auto", "", 600],
    ["Lead: duet\nBacking: none", "duet", "none", "", 576],
    ["Lead: male\nBacking: men\n\nبهدوء", "male", "men", "\nبهدوء", 576],
    ["Lead: bass\nBacking: men\n", "auto", "auto", "Lead: bass\nBacking: men\n", 600],
    ["Lead: male\nBacking: mental", "auto", "auto", "Lead: male\nBacking: mental", 600],
  ])("are read from %j", (instructions, voice, backing, details, maxDetails) => {
    expect(assistantPreferences(instructions)).toEqual({ voice, backing, details, maxDetails });
  });

  it("are written before the details, if there is space", () => {
    expect(assistantInstructions("male", undefined, "auto")).toBe("Lead: male\nBacking: auto\n");
    // The two voice lines take 25 characters with their line breaks, so 575 more fill the limit of
    // 600 exactly and 576 give null.
    expect(assistantInstructions("male", "ا".repeat(575), "auto")).toHaveLength(600);
    expect(assistantInstructions("male", "ا".repeat(576), "auto")).toBeNull();
    expect(assistantInstructions("duet", "", "choir")).toBeNull();
  });
});

// "No Choir" stays for a song without backing but is dropped when men are wanted. Separators
// become commas and empty entries stay, which is why the duet row starts with a comma.
it.each([
  ["male", "none", "No Choir, piano", "male", "No Choir, piano"],
  ["male", "men", "No Choir, piano", "male", "piano"],
  ["male", "women", "male vocals; strings; صوت نسائي", "auto", "strings"],
  ["female", undefined, "male voice;,female  voice", "female", "male voice,,female  voice"],
  ["duet", "none", "no male singers،\nbackground vocals", "auto", ",background vocals"],
  [undefined, undefined, "choir", "auto", "choir"],
])("a song for %s with %s that avoids %j", (lead, backing, avoided, voice, negativeTags) => {
  expect(assistantVocalSettings({ lead, backing }, avoided)).toEqual({ voice, negativeTags });
});

it("asks about the order that is still open, and refuses a reply about another one", () => {
  const order = (status: string, orderId: string) => ({ status, orderId });
  const items = [order("success", "a"), order("review", "b"), order("processing", "c")];
  expect(assistantRecoveryOrder(order("review", "d"), items)?.orderId).toBe("d");
  // The shown order has ended, so the processing order "c" is chosen although "b", in review,
  // comes earlier in the list.
  expect(assistantRecoveryOrder(order("success", "d"), items)?.orderId).toBe("c");
  expect(assistantRecoveryOrder(null, items.slice(0, 2))?.orderId).toBe("b");
  expect(assistantRecoveryOrder(null)).toBeNull();
  expect(matchingAssistantOrder(items[0], "a")).toBe(items[0]);
  for (const answer of [items[0], null]) {
    expect(() => matchingAssistantOrder(answer, "b")).toThrow("تعذّر تأكيد مرجع نتيجة المساعد.");
  }
});

/**
 * Eight times four hex digits make the 32 that the reference line needs; a row below cuts one off,
 * and its reference disappears.
 */
const ORDER_ID = `ma_${"0aF9".repeat(8)}`;

// "JSON PROVIDER_ACCESS_DENIED" fits several causes, and the one listed first is told.
it.each([
  [{}, ["تعذّر إكمال التحسين. أُعيد مبلغ الحجز."]],
  [
    { failureCode: "MUSIC_ASSIST_TEXT_PROVIDER_INVALID_REQUEST", orderId: ORDER_ID },
    [
      "رفضت الخدمة صيغة طلب تحسين الكلمات. أُعيد مبلغ الحجز.",
      `المرجع: ${ORDER_ID}`,
      "رمز التشخيص: MUSIC_ASSIST_TEXT_PROVIDER_INVALID_REQUEST",
    ],
  ],
  [
    { failureCode: "provider_incomplete", failureStage: "audio", orderId: ORDER_ID.slice(0, -1) },
    ["توقفت خدمة تحليل الصوت قبل اكتمال النتيجة. أُعيد مبلغ الحجز."],
  ],
  [
    {
      failureCode: "JSON PROVIDER_ACCESS_DENIED",
      failureDiagnostic: { httpStatus: 429, parameter: "stream" },
    },
    ["تعذّر اعتماد اتصال خدمة التحسين. أُعيد مبلغ الحجز.", "HTTP: 429", "المعامل: stream"],
  ],
  [
    { failureCode: "PROVIDER_X", failureDiagnostic: { httpStatus: "429", parameter: "api_key" } },
    ["تعذّر تنفيذ التحسين لدى الخدمة. أُعيد مبلغ الحجز."],
  ],
])("tells why an order was refunded: %j", (order, lines) => {
  expect(musicAssistantFailureDetails({ status: "refunded", ...order })).toBe(lines.join("\n"));
  expect(musicAssistantFailureDetails({ status: "review", ...order })).toBe("");
});

// One correction, even an empty record, is enough to avoid the notice about no confirmed
// corrections. The full stop in the "preserve" row tells its text from the one that also mentions
// the style.
it.each([
  [{ languageReview: { status: "partial" }, styleMode: "preserve" }, "مع تعديلات لم"],
  [{ languageReview: { status: "reviewed" }, corrections: [] }, "دون تصحيحات مؤكدة"],
  [{ languageReview: { status: "reviewed" }, corrections: [{}] }, "تحسين الكلمات والنمط"],
  [{ styleMode: "preserve" }, "اكتمل تحسين الكلمات. "],
  [undefined, "تحسين الكلمات والنمط"],
])("reports a success: %j", (result, part) => {
  expect(musicAssistantSuccessNotice({ status: "success", result })).toContain(part);
  expect(musicAssistantSuccessNotice({ status: "processing", result })).toBe("");
});
