import type { AssistantResult } from "./assistantResult";

/** The policy that every new order asks for. */
export const DIRECT_REVIEW_POLICY = "direct-v3";
/** Of earlier orders, whose results can still be opened. */
export const DIRECT_REVIEW_POLICY_V2 = "direct-v2";
export const DIRECT_REVIEW_MAX_CHARS = 10_000;

/** The longest lyrics of every other result. */
export const OUTPUT_MAX_CHARS = 5000;

export function isDirectReviewPolicy(policy: unknown): boolean {
  return policy === DIRECT_REVIEW_POLICY || policy === DIRECT_REVIEW_POLICY_V2;
}

/** How long the result's lyrics may be. */
export function assistantOutputLimit(result: AssistantResult = {}): number {
  return result.textContractVersion === 11 && isDirectReviewPolicy(result.reviewPolicy)
    ? DIRECT_REVIEW_MAX_CHARS
    : OUTPUT_MAX_CHARS;
}
