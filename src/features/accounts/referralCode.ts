/** Referral codes leave out the letters and digits that people mix up. */
export const REFERRAL_CODE_PATTERN = /^SV-[A-HJ-NP-Z2-9]{16}$/;
export const REFERRAL_CODE_LENGTH = 19;

/** The text of a referral field after a change. */
export function typedReferralCode(input: string): string {
  return input
    .toUpperCase()
    .replace(/[^A-Z0-9-]/g, "")
    .slice(0, REFERRAL_CODE_LENGTH);
}
