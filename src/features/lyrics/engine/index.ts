/**
 * The lyric assistant's rules: pure functions that check a paid result on the phone. Import from here.
 *
 * | question                                                          | module                                    |
 * | ----------------------------------------------------------------- | ----------------------------------------- |
 * | What does a paid result contain, and how long may it be?          | `result`                                  |
 * | May this result replace the user's lyrics?                        | `verification`                            |
 * | May this correction replace the word?                             | `corrections`                             |
 * | How do lyrics, plan and voices become labelled lyrics?            | `performance`                             |
 * | Which readings and withheld edits can the user choose?            | `choices`                                 |
 * | Which voices does the user want, and which does the song get?     | `orders/vocalPreferences`, `vocalSettings` |
 * | Which order is still open, and what is shown when it has ended?   | `orders/assistantOrder`, `orderNotices`   |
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
