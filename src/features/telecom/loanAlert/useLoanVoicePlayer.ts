/*
 * Turns a request about a line into at most one spoken alert. The request's state is normalized,
 * the settings decide whether it may be spoken, and the key of the last alert stops a repetition.
 * The sound runs on its own, and its failures don't reach the caller.
 */
import { useEffect, useRef } from "react";
import { isFresh } from "../../../lib/dates";
import { text } from "../../../lib/text";
import { firstPresent } from "../../../lib/values";
import { playLoanVoiceSoundAsync, stopLoanVoiceSoundAsync } from "./loanSound";
import {
  normalizeLoanVoiceProfile,
  normalizeLoanVoiceState,
  normalizeLoanVoiceVolume,
  shouldPlayLoanVoice,
} from "./loanVoiceRules";
import { LOAN_VOICE_DEFAULTS, type LoanVoiceSettings } from "./loanVoiceSettings";

interface LoanVoiceRequest {
  phone: string;
  state?: unknown;
  loanState?: unknown;
  hasLoan?: unknown;
}

/** Says a line's loan state aloud. The same alert isn't repeated within its waiting time. */
export function useLoanVoicePlayer(settings: Partial<LoanVoiceSettings>) {
  // A ref, since remembering an alert needs no new render and must outlast those that occur.
  const lastAlert = useRef({ key: "", playedAt: 0 });

  // Stops the sound when the screen that uses the hook goes away.
  useEffect(() => () => void stopLoanVoiceSoundAsync().catch(() => undefined), []);

  /** Returns true if an alert was started. */
  function playLoanVoice(request: LoanVoiceRequest): boolean {
    const { enabled, speakNoLoan, cooldownMs } = { ...LOAN_VOICE_DEFAULTS, ...settings };
    const profile = normalizeLoanVoiceProfile(settings.profile);
    const volume = normalizeLoanVoiceVolume(settings.volume);
    const state = normalizeLoanVoiceState(firstPresent(request.state, request.loanState, request.hasLoan));
    if (!shouldPlayLoanVoice({ enabled, state, speakNoLoan })) return false;

    // Only the last key is kept, so an alert for another line, voice or state in between lets the
    // first one play again.
    const key = `${text(request.phone) || "unknown"}:${profile}:${state}`;
    const now = Date.now();
    const { current: last } = lastAlert;
    if (key === last.key && isFresh(last.playedAt, cooldownMs, now)) return false;

    // Noted before the sound starts, so that a second call right after this one already counts as
    // a repetition.
    lastAlert.current = { key, playedAt: now };
    playLoanVoiceSoundAsync({ profile, state, volume }).catch(() => undefined);
    return true;
  }

  return { playLoanVoice };
}
