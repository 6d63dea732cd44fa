import { stopSpeaking } from "../speech";
import { canSpeakLoanState, speakLoanState } from "./loanSpeech";

/** Says aloud whether a line owes its operator a loan. */
export const SarvoLoanSound = {
  playAsync: speakLoanState,

  canPlayAsync: canSpeakLoanState,

  async stopAsync() {
    stopSpeaking();
  },
};
