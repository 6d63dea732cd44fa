import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import { assistantInstructions, assistantPreferences } from "../../engine";

/** What an order is made from, as it stands now. */
export interface AssistantInput {
  lyrics: string;
  mode: "vocal" | "instrumental";
  preferredVoice: string;
  preferredBacking: string;
  /** A new song is composed: its style is its own and stays. */
  composition: boolean;
  paymentMethod: string;
  discoveryScope: string;
  /** What was entered in the assistant itself, with the lines for the voices. */
  typedInstructions: string;
  qualityTier: MusicQualityTier;
  textContractVersion: number;
}

export type AssistantStyleMode = "preserve" | "suggest";

export const DIALECT = "تلقائي";
const MAX_LYRICS_LENGTH = 5000;

export const styleModeOf = ({ composition }: Pick<AssistantInput, "composition">): AssistantStyleMode =>
  composition ? "preserve" : "suggest";

/** Null when the voices are unknown or what was written leaves no room for them. */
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

/** Tells one input from another: a price and a result are for the one they were asked for. */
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

/** Why there can be no price yet; empty when there can. */
export function inputProblem(input: AssistantInput): string {
  if (!input.lyrics.trim()) return "أدخل كلمات الأغنية أولًا.";
  if (input.lyrics.length > MAX_LYRICS_LENGTH) return `الكلمات تتجاوز ${MAX_LYRICS_LENGTH} حرفًا.`;
  return instructionsOf(input) === null ? "اختصر التوجيه الإضافي قليلًا قبل عرض السعر." : "";
}
