import type { AssistantResult } from "./assistantResult";

/** The policy of every new order. */
export const DIRECT_REVIEW_POLICY = "direct-v3";
/** The policy of earlier orders. Their results can still be opened. */
export const DIRECT_REVIEW_POLICY_V2 = "direct-v2";
export const DIRECT_REVIEW_MAX_CHARS = 10_000;

/** The maximum length of the lyrics in all other results. */
export const OUTPUT_MAX_CHARS = 5000;

export function isDirectReviewPolicy(policy: unknown): boolean {
  return policy === DIRECT_REVIEW_POLICY || policy === DIRECT_REVIEW_POLICY_V2;
}

/** The maximum length of the result's lyrics. */
export function assistantOutputLimit(result: AssistantResult = {}): number {
  return result.textContractVersion === 11 && isDirectReviewPolicy(result.reviewPolicy)
    ? DIRECT_REVIEW_MAX_CHARS
    : OUTPUT_MAX_CHARS;
}
