import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicCoverDraft } from "./musicDraft";
import { isComposition } from "./musicForm";

/*
 * Title and length are only used for the song for which they were entered. An agent who has just served one customer
 * would otherwise order a cover with the title and the length of that customer's song.
 */

export const COMPOSITION = "generate";

/** Identifies the song that is being entered: a composition, or the recording of a cover ("" until one is chosen). */
export const songInForm = (draft: Pick<MusicCoverDraft, "studioOperation" | "recording">): string =>
  isComposition(draft) ? COMPOSITION : draft.recording;

/** The same for the same file, also if it is picked again or was uploaded meanwhile. */
const recordingKey = (audio: MusicSourceAudio) =>
  // The library doesn't know the length of every recording, and many are called "تسجيل 1".
  `${audio.fileName} ${audio.duration ?? (audio.kind && audio.sourceOrderId)}`;

/** Returns the draft's changes for another recording. What was entered for a cover without one belongs to it now. */
export function withRecording(
  { titleOf, durationOf }: MusicCoverDraft,
  audio: MusicSourceAudio | null,
): Partial<MusicCoverDraft> {
  const recording = audio ? recordingKey(audio) : "";
  return { recording, titleOf: titleOf || recording, durationOf: durationOf || recording };
}
