/*
 * Decides whether a loan alert is due and with which state, voice and volume. The state comes
 * either from the amount owed in a line's data or from a loosely worded value, and unclear input
 * falls back to no loan, the male voice or full volume.
 */
import { text } from "../../../lib/text";
import { readLineLoan } from "../line/lineLoan";

export const LOAN_VOICE_STATES = { HAS_LOAN: "hasLoan", NO_LOAN: "noLoan" } as const;
export type LoanVoiceState = (typeof LOAN_VOICE_STATES)[keyof typeof LOAN_VOICE_STATES];

export const LOAN_VOICE_PROFILES = ["male", "female"] as const;
export type LoanVoiceProfile = (typeof LOAN_VOICE_PROFILES)[number];

/** The state to announce for the data of a successful line query. */
export function resolveLoanVoiceState(lineData: unknown): LoanVoiceState {
  return readLineLoan(lineData) > 0 ? LOAN_VOICE_STATES.HAS_LOAN : LOAN_VOICE_STATES.NO_LOAN;
}

// Tested first, since several of them contain the words for a loan.
const NO_LOAN_WORDS = [
  ...["", "0", "false", "none", "noloan", "no_loan", "no-loan"],
  ...["غيرمتسلف", "ليسمتسلف", "لاتوجدسلفة", "لايوجدسلفة"],
];
const LOAN_WORDS = /^(?:1|true|has_loan|has-loan)$|عليهسلفة|متسلف|loan/;

export function normalizeLoanVoiceState(value: unknown): LoanVoiceState {
  // Without spaces, "Has Loan" becomes "hasloan" and matches "loan", while "No Loan" becomes
  // "noloan", which also contains "loan" but is in the list that rules it out.
  const word = text(value).toLowerCase().replace(/\s/g, "");
  const hasLoan = !NO_LOAN_WORDS.includes(word) && LOAN_WORDS.test(word);
  return hasLoan ? LOAN_VOICE_STATES.HAS_LOAN : LOAN_VOICE_STATES.NO_LOAN;
}

export function normalizeLoanVoiceProfile(value: unknown): LoanVoiceProfile {
  return LOAN_VOICE_PROFILES.find((profile) => profile === text(value)) ?? "male";
}

export function normalizeLoanVoiceVolume(value: unknown): number {
  const volume = Number(value);
  // 1.5 becomes 1 and -1 becomes 0. Undefined isn't a finite number and gives 1, but null converts
  // to 0 and so means silence.
  return Number.isFinite(volume) ? Math.min(1, Math.max(0, volume)) : 1;
}

interface LoanVoiceQuestion {
  enabled: boolean;
  state: LoanVoiceState;
  speakNoLoan: boolean;
}

export function shouldPlayLoanVoice({ enabled, state, speakNoLoan }: LoanVoiceQuestion): boolean {
  return enabled && (state === LOAN_VOICE_STATES.HAS_LOAN || speakNoLoan);
}
