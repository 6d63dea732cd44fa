export interface SpeechOptions {
  language: string;
  /** 0 to 1. */
  volume?: number;
  /** 1 is the voice's own height. */
  pitch?: number;
}
