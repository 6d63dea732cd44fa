import { hasVoice, speak, stopSpeaking } from "../speech";

export interface LoanSound {
  profile: "male" | "female";
  state: "hasLoan" | "noLoan";
  /** 0 to 1. */
  volume: number;
}

const SENTENCES = { hasLoan: "انتبه، هذا الرقم عليه سلفة", noLoan: "هذا الرقم بدون سلفة" };

/** Google's voices, which many phones have. These two are stored on the phone itself. */
const VOICE_NAMES = { male: "ar-xa-x-ard-local", female: "ar-xa-x-arz-local" };

/** Make any other voice sound deeper or higher. */
const PITCHES = { male: 0.8, female: 1.25 };

/** A new alert interrupts the previous one, which is about another line. */
export async function speakLoanState({ profile, state, volume }: LoanSound): Promise<void> {
  stopSpeaking();
  const voiceName = VOICE_NAMES[profile];
  await speak(SENTENCES[state], { language: "ar", volume, voiceName, pitch: PITCHES[profile] });
}

export const canSpeakLoanState = () => hasVoice("ar");
