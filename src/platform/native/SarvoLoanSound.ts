import { stopSpeaking } from "../speech";
import { speakLoanState } from "./loanSpeech";

/** Says aloud whether a line owes its operator a loan. */
export const SarvoLoanSound = {
  playAsync: speakLoanState,

  async stopAsync() {
    stopSpeaking();
  },
};
