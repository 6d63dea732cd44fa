/*
 * Tests the review through the roles and Arabic texts that a user meets, and the splitting of
 * labelled lyrics by a direct call. The component tests share one result without corrections or
 * withheld edits, and add the fields they need.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { assistantDocumentRuns } from "./assistantDocumentRuns";
import { MusicAssistantReview } from "./MusicAssistantReview";

const edit = (original: string, replacement: string, code: string, tokenIndex = 0) => ({
  lineId: 0,
  tokenIndex,
  original,
  replacement,
  code,
});
const result = {
  textContractVersion: 11,
  reviewPolicy: "direct-v3",
  originalLyrics: "قال لي",
  lyrics: "[Lead Vocal]\nقال لي",
  corrections: [],
};

const tabs = () => screen.getAllByRole("tab").map(({ textContent }) => textContent);

it("shows only tabs with content, and the style only if it will be applied", () => {
  const { rerender } = render(<MusicAssistantReview preview={result} onApply={jest.fn()} />);
  expect(tabs()).toEqual(["الكلمات", "الأصل"]);
  const styled = { ...result, stylePrompt: "pop", negativeTags: "metal" };
  rerender(<MusicAssistantReview preview={styled} onApply={jest.fn()} />);
  expect(tabs()).toEqual(["الكلمات", "الأصل", "النمط", "الاستبعادات"]);
  // Only the flag differs from the render before, so it alone accounts for the two missing tabs.
  rerender(<MusicAssistantReview preview={styled} onApply={jest.fn()} preserveStyle />);
  expect(tabs()).toHaveLength(2);
});

it("allows one reading per word, and no unsafe one", () => {
  const onApply = jest.fn();
  // Three edits for two words and 22 empty entries make 25. Empty entries get a row too, so the
  // list is cut at 20.
  const rejectedEdits = [
    edit("قال", "نال", "not_applied"),
    edit("قال", "مال", "conflicting_readings"),
    edit("لي", "له", "unsafe_edit", 1),
    ...Array(22).fill({}),
  ];
  const languageReview = {
    status: "partial",
    rejectedEdits,
    rejectedEditCount: 25,
    rejectionsTruncated: true,
  };
  render(<MusicAssistantReview preview={{ ...result, languageReview }} onApply={onApply} />);
  fireEvent.click(screen.getByRole("tab", { name: "المستبعدة" }));
  const boxes = screen.getAllByRole("checkbox");
  expect(boxes).toHaveLength(20);
  expect(screen.getByText(/أول 20 حالة من أصل 25/)).toBeTruthy();
  // The first press picks manual:0, the second replaces it with manual:1, another reading of the
  // same word, and the third hits a disabled row. One pick is left for the button to count.
  boxes.slice(0, 3).forEach((box) => fireEvent.click(box));
  fireEvent.click(screen.getByText("تطبيق التحسين + 1 تصحيح يدوي"));
  expect(onApply).toHaveBeenCalledWith(["manual:1"]);
});

it("separates the labels from the lyrics", () => {
  // Neighbouring sung lines share a run, and a label keeps its outer spaces. The last line has
  // brackets but no Latin letters, so it counts as sung text.
  expect(assistantDocumentRuns("[Verse 1: Male]\nا\nب\n [Outro] \n[كورال]")).toEqual([
    { direction: true, text: "[Verse 1: Male]" },
    { direction: false, text: "ا\nب" },
    { direction: true, text: " [Outro] " },
    { direction: false, text: "[كورال]" },
  ]);
});
