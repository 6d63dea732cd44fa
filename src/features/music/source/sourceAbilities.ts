import type { MusicProcessingCapabilities } from "../catalog/coverCatalog";
import type { MusicSourceAudio } from "./musicSource";

/** Whether the server takes this source apart; without one, whether it does so with a recording from the phone. */
export function canSeparateSource(
  audio: MusicSourceAudio | null,
  { separationModes, uploadSeparation }: MusicProcessingCapabilities,
): boolean {
  if (!separationModes.length) return false;
  if (audio?.kind !== "generated") return uploadSeparation;
  return audio.originalUpload === true || audio.canSeparate !== false;
}

export const canConvertSource = (
  audio: MusicSourceAudio | null,
  { wav }: MusicProcessingCapabilities,
): boolean => wav && audio?.kind === "generated" && audio.canConvertWav === true;
