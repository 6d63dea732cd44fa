import { stopSpeaking } from "../speech";
import { showBanner } from "../web/banner";
import { sandboxRecords } from "../web/sandboxControls";
import { canSpeakLoanState, type LoanSound, speakLoanState } from "./loanSpeech";

const STATES = { hasLoan: "عليه سلفة", noLoan: "بدون سلفة" };
const VOICES = { male: "صوت رجل", female: "صوت امرأة" };

/** Says aloud whether a line owes its operator a loan, and shows it for browsers without an Arabic voice. */
export const SarvoLoanSound = {
  async playAsync(sound: LoanSound) {
    sandboxRecords.loanSounds.push(sound);
    const volume = Math.round(sound.volume * 100);
    showBanner("loan-sound", `تنبيه السلفة: ${STATES[sound.state]} · ${VOICES[sound.profile]} · ${volume}%`);
    await speakLoanState(sound);
  },

  canPlayAsync: canSpeakLoanState,

  async stopAsync() {
    stopSpeaking();
  },
};
