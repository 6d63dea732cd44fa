export interface SpeechOptions {
  language: string;
  /** 0 to 1. */
  volume?: number;
  /** The voice whose name begins like this, where the phone has it. */
  voiceName?: string;
  /** For any other voice; 1 is its own height. */
  pitch?: number;
}
