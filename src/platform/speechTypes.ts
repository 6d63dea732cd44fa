export interface SpeechOptions {
  language: string;
  /** 0 to 1. */
  volume?: number;
  /** The beginning of the preferred voice's name. */
  voiceName?: string;
  /** For any other voice; 1 is its normal pitch. */
  pitch?: number;
}
