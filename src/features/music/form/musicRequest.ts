import { positiveNumber } from "../../../lib/numbers";
import { musicSourcePayload, type MusicSourceAudio } from "../source/musicSource";
import { isComposition, type MusicForm } from "./musicForm";

/** The saved style from which a song is composed. */
export interface CompositionStyleUse {
  /** A template that is used unchanged. */
  styleId?: string;
  styleVersion?: number | null;
  /** The saved style before the user changed it. */
  derivedFrom?: { id: string; version: number } | null;
}

/** The order that the server prices and carries out. Undefined values aren't sent. */
export type MusicCoverRequest =
  ReturnType<typeof coverRequest> | ReturnType<typeof compositionGeneratePayload>;

export function musicCoverRequest(
  form: MusicForm,
  audio: MusicSourceAudio | null,
  style: CompositionStyleUse = {},
): MusicCoverRequest {
  const request = coverRequest(form, audio);
  return isComposition(form) ? compositionGeneratePayload(request, style) : request;
}

function coverRequest(form: MusicForm, audio: MusicSourceAudio | null) {
  const isVocal = form.mode === "vocal";
  const hasOwnLength = form.durationMode === "custom" && form.duration.trim() !== "";
  return {
    ...musicSourcePayload(audio),
    sourceDurationSeconds: positiveNumber(audio?.duration) || undefined,
    model: form.model.trim() || undefined,
    mode: form.mode,
    title: form.title.trim() || undefined,
    style: form.stylePrompt.trim() || undefined,
    negativeTags: form.negativeTags.trim() || undefined,
    voiceGender: isVocal && form.voice !== "auto" ? form.voice : undefined,
    fidelity: form.fidelity,
    variety: form.variety,
    duration: hasOwnLength ? Number(form.duration) : undefined,
    audioWeight: form.audioWeight ?? undefined,
    styleWeight: form.styleWeight ?? undefined,
    weirdnessConstraint: form.weirdnessConstraint ?? undefined,
    // Blank lines at the start or end can be intended, so the text isn't trimmed.
    lyrics: isVocal && form.lyrics.trim() ? form.lyrics : undefined,
  };
}

/** Leaves out all fields that describe a recording, as a composition has none. */
export function compositionGeneratePayload(
  request: Partial<ReturnType<typeof coverRequest>>,
  { styleId, styleVersion, derivedFrom }: CompositionStyleUse = {},
) {
  const { model, mode, title, style, negativeTags, voiceGender, variety, duration, lyrics } = request;
  return {
    operation: "generate",
    model,
    mode,
    title,
    style,
    negativeTags,
    voiceGender,
    variety,
    duration,
    styleWeight: request.styleWeight,
    weirdnessConstraint: request.weirdnessConstraint,
    lyrics,
    audioWeight: mode === "instrumental" ? undefined : request.audioWeight,
    ...(styleId
      ? { styleId, styleVersion }
      : derivedFrom && { derivedFrom: { id: derivedFrom.id, version: derivedFrom.version } }),
  } as const;
}
