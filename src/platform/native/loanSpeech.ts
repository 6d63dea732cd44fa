import { speak, stopSpeaking } from "../speech";

export interface LoanSound {
  profile: "male" | "female";
  state: "hasLoan" | "noLoan";
  /** 0 to 1. */
  volume: number;
}

const SENTENCES = { hasLoan: "انتبه، هذا الرقم عليه سلفة", noLoan: "هذا الرقم بدون سلفة" };

// Phones seldom have two Arabic voices; one voice sounds deeper or higher by its pitch.
const PITCHES = { male: 0.8, female: 1.25 };

/** A new alert interrupts the one before it, which speaks of another line. */
export async function speakLoanState({ profile, state, volume }: LoanSound): Promise<void> {
  stopSpeaking();
  await speak(SENTENCES[state], { language: "ar", volume, pitch: PITCHES[profile] });
}
