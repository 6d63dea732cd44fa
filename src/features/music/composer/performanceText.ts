/*
 * Builds the preview line of the entry that opens the performance sheet.
 */
import type { MusicFidelity, MusicVoice } from "../catalog/musicChoices";
import { isComposition, type MusicForm } from "../form/musicForm";

/**
 * The `Record` type makes a new voice without a text here a type error.
 */
const VOICES: Record<MusicVoice, string> = {
  auto: "الصوت تلقائي",
  male: "صوت رجالي",
  female: "صوت نسائي",
};

const FIDELITIES: Record<MusicFidelity, string> = {
  faithful: "قريب للأصل",
  balanced: "متوازن",
  creative: "إعادة تصور",
};

/** A short summary of the performance settings. */
export function performanceText(
  form: Pick<MusicForm, "studioOperation" | "mode" | "voice" | "fidelity">,
): string {
  // An instrumental has no voice to name, so the text is fixed.
  if (form.mode !== "vocal") return "المدة، درجة الالتزام والمحرك";
  const voice = VOICES[form.voice];
  // A male, balanced cover gives "صوت رجالي · متوازن".
  return isComposition(form) ? voice : `${voice} · ${FIDELITIES[form.fidelity]}`;
}
