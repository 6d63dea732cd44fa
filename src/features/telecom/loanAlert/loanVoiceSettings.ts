/*
 * Loads and saves the loan alert's settings, one storage key for each field, with values kept as
 * strings. Loading repairs each field on its own, so one missing or unusable value doesn't cost
 * the others. Saving reads the stored record first and lays the patch over it.
 */
import { toNumber } from "../../../lib/numbers";
import { storage } from "../../../platform/storage";
import { readStoredSwitch } from "../settings/storedSwitch";
import { normalizeLoanVoiceProfile, normalizeLoanVoiceVolume, type LoanVoiceProfile } from "./loanVoiceRules";

/** The spoken loan alert of this phone, the same for every account. */
export interface LoanVoiceSettings {
  enabled: boolean;
  profile: LoanVoiceProfile;
  /** Speak also when the line owes nothing. */
  speakNoLoan: boolean;
  /** The same alert isn't repeated for this long. */
  cooldownMs: number;
  /** 0 to 1. */
  volume: number;
}

export const LOAN_VOICE_DEFAULTS: LoanVoiceSettings = {
  enabled: false,
  profile: "male",
  speakNoLoan: true,
  cooldownMs: 45_000,
  volume: 1,
};

/**
 * The Record type makes the compiler demand a key for each setting. Changing a key's text makes
 * phones lose the value they saved under the old one.
 */
export const LOAN_VOICE_STORAGE_KEYS: Readonly<Record<keyof LoanVoiceSettings, string>> = {
  enabled: "loanVoice.enabled",
  profile: "loanVoice.profile",
  speakNoLoan: "loanVoice.speakNoLoan",
  cooldownMs: "loanVoice.cooldownMs",
  volume: "loanVoice.volume",
};

export async function loadLoanVoiceSettings(): Promise<LoanVoiceSettings> {
  const stored = new Map(await storage.multiGet(Object.values(LOAN_VOICE_STORAGE_KEYS)));
  // Turns null into undefined. For the volume this matters: null would convert to 0 and mute the
  // alert, while undefined gives the default of 1.
  const read = (field: keyof LoanVoiceSettings) => stored.get(LOAN_VOICE_STORAGE_KEYS[field]) || undefined;
  return {
    enabled: readStoredSwitch(read("enabled"), LOAN_VOICE_DEFAULTS.enabled),
    profile: normalizeLoanVoiceProfile(read("profile")),
    speakNoLoan: readStoredSwitch(read("speakNoLoan"), LOAN_VOICE_DEFAULTS.speakNoLoan),
    cooldownMs: toNumber(read("cooldownMs")) || LOAN_VOICE_DEFAULTS.cooldownMs,
    volume: normalizeLoanVoiceVolume(read("volume")),
  };
}

/** Resolves to the whole saved record; rejects when the store does. */
export async function saveLoanVoiceSettings(patch: Partial<LoanVoiceSettings>): Promise<LoanVoiceSettings> {
  // All five keys are written below, so the stored values have to be under the patch; otherwise a
  // change of the volume alone would reset the rest.
  const merged = { ...(await loadLoanVoiceSettings()), ...patch };
  // The profile and volume are normalized before writing, so the store and the caller get the same
  // values for them.
  const settings: LoanVoiceSettings = {
    ...merged,
    profile: normalizeLoanVoiceProfile(merged.profile),
    volume: normalizeLoanVoiceVolume(merged.volume),
  };
  await storage.multiSet([
    [LOAN_VOICE_STORAGE_KEYS.enabled, String(settings.enabled)],
    [LOAN_VOICE_STORAGE_KEYS.profile, settings.profile],
    [LOAN_VOICE_STORAGE_KEYS.speakNoLoan, String(settings.speakNoLoan)],
    [
      LOAN_VOICE_STORAGE_KEYS.cooldownMs,
      String(toNumber(settings.cooldownMs) || LOAN_VOICE_DEFAULTS.cooldownMs),
    ],
    [LOAN_VOICE_STORAGE_KEYS.volume, String(settings.volume)],
  ]);
  return settings;
}
