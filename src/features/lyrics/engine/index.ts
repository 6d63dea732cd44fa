/**
 * The lyric assistant's rules: pure functions that check, on the phone, what a person has paid for. Import from here.
 *
 * | question                                                          | module                                    |
 * | ----------------------------------------------------------------- | ----------------------------------------- |
 * | What does a paid result hold, and how long may it be?             | `result`                                  |
 * | May this result take the place of the person's lyrics?            | `verification`                            |
 * | May this word be written so?                                      | `corrections`                             |
 * | How do lyrics, plan and voices become labelled lyrics?            | `performance`                             |
 * | Which readings, and which withheld edits, can the person pick?    | `choices`                                 |
 * | Which voices does the person ask for, and what does the song get? | `orders/vocalPreferences`, `vocalSettings` |
 * | Which order is still open, and what to say of one that ended?     | `orders/assistantOrder`, `orderNotices`   |
 * | What is a line, a word, a letter?                                 | `text`                                    |
 */
export {
  applyLyricSuggestions,
  availableLyricSuggestions,
  type LyricReview,
  type LyricSuggestion,
} from "./choices/lyricSuggestions";
export {
  applyOwnerRejectedReviewEdits,
  availableRejectedReviewEdits,
  type OwnerReviewEdit,
} from "./choices/withheldEdits";
export {
  type AssistantOrder,
  assistantRecoveryOrder,
  hasAssistantEnded,
  isAssistantUnresolved,
  matchingAssistantOrder,
  withStatusWord,
} from "./orders/assistantOrder";
export {
  musicAssistantFailureDetails,
  musicAssistantRefundNotice,
  musicAssistantSuccessNotice,
} from "./orders/orderNotices";
export {
  assistantInstructions,
  assistantPreferences,
  MUSIC_ASSISTANT_BACKING,
  MUSIC_ASSISTANT_VOICES,
  type VocalPreferences,
} from "./orders/vocalPreferences";
export { assistantVocalSettings } from "./orders/vocalSettings";
export type {
  AssistantResult,
  LanguageReview,
  LyricCorrection,
  RejectedReviewEdit,
} from "./result/assistantResult";
export { assistantOutputLimit, DIRECT_REVIEW_POLICY } from "./result/reviewPolicies";
export { isSameLyrics, replacedLyrics, textOf } from "./text/lyricText";
export { canApplyMusicAssistantResult } from "./verification/canApplyMusicAssistantResult";
