import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import { assistantInstructions, assistantPreferences } from "../../engine";

/** The current input for an order. */
export interface AssistantInput {
  lyrics: string;
  mode: "vocal" | "instrumental";
  preferredVoice: string;
  preferredBacking: string;
  /** True while a new song is composed. Its own style is preserved. */
  composition: boolean;
  paymentMethod: string;
  discoveryScope: string;
  /** The text entered in the assistant's form, with the lines for the voices. */
  typedInstructions: string;
  qualityTier: MusicQualityTier;
  textContractVersion: number;
}

export type AssistantStyleMode = "preserve" | "suggest";

export const DIALECT = "تلقائي";
const MAX_LYRICS_LENGTH = 5000;

export const styleModeOf = ({ composition }: Pick<AssistantInput, "composition">): AssistantStyleMode =>
  composition ? "preserve" : "suggest";

/** Null if the voices are unknown, or if the typed text leaves no room for them. */
export function instructionsOf(input: AssistantInput): string | null {
  const { composition, preferredVoice, preferredBacking, typedInstructions } = input;
  if (composition) {
    const { details } = assistantPreferences(typedInstructions);
    return assistantInstructions(preferredVoice, details, preferredBacking);
  }
  if (typedInstructions) return typedInstructions;
  const isVoiceChosen = preferredVoice === "male" || preferredVoice === "female";
  return isVoiceChosen ? assistantInstructions(preferredVoice, "", "auto") : "";
}

/** Identifies the input, as a price and a result are only valid for the input that they were requested for. */
export function inputSignature(input: AssistantInput): string {
  return JSON.stringify([
    input.discoveryScope,
    input.lyrics,
    input.mode,
    DIALECT,
    instructionsOf(input),
    input.textContractVersion,
    input.paymentMethod,
    styleModeOf(input),
    input.qualityTier,
  ]);
}

/** Why no price can be requested yet; empty if it can. */
export function inputProblem(input: AssistantInput): string {
  if (!input.lyrics.trim()) return "أدخل كلمات الأغنية أولًا.";
  if (input.lyrics.length > MAX_LYRICS_LENGTH) return `الكلمات تتجاوز ${MAX_LYRICS_LENGTH} حرفًا.`;
  return instructionsOf(input) === null ? "اختصر التوجيه الإضافي قليلًا قبل عرض السعر." : "";
}
