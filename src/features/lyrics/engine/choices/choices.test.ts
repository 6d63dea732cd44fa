/*
 * Pins down which readings and withheld edits a user may choose, and what applying them does to
 * the lyrics and the review. The first group works on plain lyrics with suggestions, the second on
 * a whole assistant result. In both, the offer yields the ids that are then passed to the function
 * that applies them. Errors are matched by part of their text.
 */
import { applyLyricSuggestions, availableLyricSuggestions, type LyricReview } from "./lyricSuggestions";
import { applyOwnerRejectedReviewEdits, availableRejectedReviewEdits } from "./withheldEdits";

const edit = (lineId: number, tokenIndex: number, original: string, replacement: unknown, more = {}) => ({
  lineId,
  tokenIndex,
  original,
  replacement,
  ...more,
});

describe("readings of single words", () => {
  const LYRICS = "قال لي\nكلم طيب حسن";
  const review = (suggestions: unknown[], textContractVersion?: 11): LyricReview => ({
    lyrics: LYRICS,
    suggestions,
    textContractVersion,
  });
  const offeredIds = (offer: LyricReview, lyrics = LYRICS) =>
    availableLyricSuggestions(lyrics, offer).map(({ id }) => id);

  // Contract 11 adds readings of several words, and ones that differ only in vowel marks if their
  // kind is pronunciation. The no-break space fails there because only plain spaces are removed
  // before the check for an Arabic word.
  it.each([
    ["علم", "spelling", true, true],
    ["عل م", "spelling", false, true],
    ["كَلَم", "pronunciation", false, true],
    ["كَلَم", "spelling", false, false],
    [" علم", "spelling", false, false],
    ["علم\u00A0م", "spelling", false, false],
    ["ع ل م م", "spelling", false, false],
    ["علمx", "spelling", false, false],
    ["علم2", "spelling", false, false],
    ["علم/", "spelling", false, false],
    ["عل\u200Bم", "spelling", false, false],
    [null, "spelling", false, false],
  ])("%j for its %s: offered before contract 11 %p, since then %p", (replacement, kind, before, since) => {
    const suggestion = edit(1, 0, "كلم", replacement, { kind });
    expect(offeredIds(review([suggestion]))).toHaveLength(before ? 1 : 0);
    expect(offeredIds(review([suggestion], 11))).toHaveLength(since ? 1 : 0);
  });

  it("are offered once each, unless their line has changed since the review", () => {
    const offer = review([
      edit(1, 0, "كلم", "علم"),
      edit(1, 0, "كلم", "علم"),
      edit(1, 0, "كلم", "قلم"),
      null,
    ]);
    // The repeated علم is dropped before readings are numbered, so قلم is the second one and gets
    // ":2".
    expect(offeredIds(offer)).toEqual(["1:0", "1:0:2"]);
    expect(offeredIds(offer, `سطر آخر\n${LYRICS.split("\n")[1]}`)).toEqual(["1:0", "1:0:2"]);
    expect(offeredIds(offer, `${LYRICS} `)).toEqual([]);
    // The empty entries use up all 48 places, so the valid one after them isn't reached.
    expect(offeredIds(review([...Array(48).fill(null), edit(1, 0, "كلم", "علم")]))).toEqual([]);
    expect(() => applyLyricSuggestions(LYRICS, offer, ["1:0", "1:0:2"])).toThrow("اختر قراءة واحدة فقط");
    // The word exists but has no reading, so the answer is null and not the unchanged lyrics.
    expect(applyLyricSuggestions(LYRICS, offer, ["0:0"])).toBeNull();
  });

  it("are still offered for later words of the line after one was chosen", () => {
    const offer = review(
      [edit(1, 0, "كلم", "يا علم"), edit(1, 0, "كلم", "قلم"), edit(1, 2, "حسن", "حصن")],
      11,
    );
    const applied = applyLyricSuggestions(LYRICS, offer, ["1:0"]);
    expect(applied?.lyrics).toBe("قال لي\nيا علم طيب حسن");
    // One word became two, so حسن moves from index 2 to 3 and its id follows. The other reading of
    // the replaced word is gone.
    expect(offeredIds(applied?.review ?? offer, applied?.lyrics)).toEqual(["1:3"]);
    // With the limit at the current length, the longer reading no longer fits.
    expect(() => applyLyricSuggestions(LYRICS, offer, ["1:0"], LYRICS.length)).toThrow("حد الكلمات");
  });
});

describe("withheld edits that the user may apply", () => {
  const withheld = [
    edit(0, 0, "قال", "نال", { code: "not_applied" }),
    edit(0, 0, "قال", "مال", { code: "conflicting_readings" }),
    edit(0, 1, "لي", "له", { code: "unsafe_edit" }),
    edit(1, 0, "ياليل", "يا ليل", { code: "length_limit" }),
    edit(1, 1, "طال", "طال", { code: "not_applied" }),
    edit(1, 2, "ليلي", "ليل", { code: "not_applied" }),
  ];
  const result = {
    textContractVersion: 11,
    reviewPolicy: "direct-v3",
    qualityTier: "professional",
    originalLyrics: "قال لي\r\nياليل طال ليلي",
    bodyLyrics: "قال لي\nياليل طال ليله",
    lyrics: "[Male Lead]\nقال لي\nياليل طال ليله",
    corrections: [edit(1, 2, "ليلي", "ليله", { kind: "grammar", confidence: "high" })],
    suggestions: [],
    reviewedLineIds: [0, 1],
    arrangement: {},
    performance: { lead: "male", backing: "none" },
    stylePrompt: "pop",
    languageReview: { status: "partial", rejectedEdits: withheld, rejectedEditCount: 1 },
  };

  it("are offered if their word exists, isn't corrected yet, and the reason allows it", () => {
    // manual:2 is out because of its code, manual:4 because it changes nothing, and manual:5
    // because a correction already covers its word.
    expect(availableRejectedReviewEdits(result).map(({ id }) => id)).toEqual([
      "manual:0",
      "manual:1",
      "manual:3",
    ]);
    expect(availableRejectedReviewEdits({ ...result, reviewPolicy: "direct-v2" })).toEqual([]);
    // The valid edit is the 21st entry, just past the 20 that are considered.
    const late = { rejectedEdits: [...Array(20).fill(null), withheld[0]] };
    expect(availableRejectedReviewEdits({ ...result, languageReview: late })).toEqual([]);
  });

  it("are applied to the lyrics and removed from the list", () => {
    // toBe asks for the very same object, not an equal copy.
    expect(applyOwnerRejectedReviewEdits(result, [])).toBe(result);
    // The applied count is the one earlier correction plus the two picks. The rejected count
    // starts at 1, less than the number of picks, and must end at 0 rather than below it. manual:1
    // stays listed although its word has been changed.
    expect(applyOwnerRejectedReviewEdits(result, ["manual:3", "manual:0"])).toMatchObject({
      lyrics: "[Male Lead]\nنال لي\nيا ليل طال ليله",
      languageReview: {
        status: "partial",
        appliedEditCount: 3,
        rejectedEditCount: 0,
        rejectedEdits: [withheld[1], withheld[2], withheld[4], withheld[5]],
      },
    });
  });

  // In order: a repeated id, an edit that isn't offered, two readings of one word, lyrics of over
  // 10,000 characters, and a result that isn't accepted without its style text.
  it.each([
    [["manual:0", "manual:0"], {}, "اختيار التصحيحات غير صالح."],
    [["manual:2"], {}, "بعض التصحيحات غير متاحة للاعتماد اليدوي."],
    [["manual:0", "manual:1"], {}, "اختر قراءة واحدة فقط لكل كلمة."],
    [["manual:0"], { originalLyrics: `قال ${"ليل ".repeat(2500)}` }, "التعديلات المحددة تتجاوز حد"],
    [["manual:0"], { stylePrompt: "" }, "تعذّر اعتماد الاختيارات"],
  ])("%j cannot be made: %j", (ids, changes, message) => {
    expect(() => applyOwnerRejectedReviewEdits({ ...result, ...changes }, ids)).toThrow(message);
  });
});
