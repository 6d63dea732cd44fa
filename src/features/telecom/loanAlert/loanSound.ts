/*
 * Passes the loan alert's play, stop and check calls to the native module SarvoLoanSound. Where
 * the module or its method is absent, callers get a plain answer instead of an exception.
 */
import { getNativeModule } from "../../../platform/nativeModules";
import type { LoanVoiceProfile, LoanVoiceState } from "./loanVoiceRules";

export interface LoanSound {
  profile: LoanVoiceProfile;
  state: LoanVoiceState;
  volume: number;
}

const NOT_AVAILABLE = { ok: false, reason: "LOAN_SOUND_NOT_AVAILABLE" };

const loanSoundModule = () => getNativeModule("SarvoLoanSound");

/** Resolves to the native module's reply. */
export async function playLoanVoiceSoundAsync(sound: LoanSound): Promise<unknown> {
  return loanSoundModule()?.playAsync?.(sound) ?? NOT_AVAILABLE;
}

export async function stopLoanVoiceSoundAsync(): Promise<unknown> {
  return loanSoundModule()?.stopAsync?.() ?? NOT_AVAILABLE;
}

export async function canPlayLoanVoiceSoundAsync(): Promise<boolean> {
  const module = loanSoundModule();
  // A module without its own check counts as able to play; no module means false.
  return module?.canPlayAsync?.() ?? Boolean(module);
}
