import type { MusicProcessingCapabilities } from "../catalog/coverCatalog";
import type { MusicSourceAudio } from "./musicSource";

/** True if the server can separate this source. Without a source: a recording of the phone. */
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
