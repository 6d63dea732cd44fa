import { describeRequest, type OrderDescription } from "../../../services/orderDescription";
import { orderedRecording } from "../../ai/shared/orderedWork";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { AI_MUSIC_COVER_VOICES } from "../catalog/musicChoices";
import { AI_MUSIC_COVER_STYLE_PRESETS } from "../catalog/stylePresets";
import type { CompositionOrigin } from "../composition/compositionForm";
import { musicFormLimits } from "../form/formLimits";
import { effectiveWeights } from "../form/formWeights";
import { firstDraft, formOf } from "../form/musicDraft";
import type { StudioOperation } from "../form/musicForm";
import type { MusicCoverRequest } from "../form/musicRequest";
import { formatPlaybackTime } from "../replies/formats";
import { recordingTitle } from "../songTitle";
import type { MusicSourceAudio } from "../source/musicSource";

interface SongContext {
  audio: MusicSourceAudio | null;
  /** The one that the form was filled from. */
  template: Pick<CompositionOrigin, "id" | "label"> | null;
  catalog: MusicCoverCatalog | null;
}

const TUNED = { choices: ["ضبط الأداء: مخصص"] };

/** Labels such as "[Female Lead]" say little about whose song it is. */
const withoutLabels = (lyrics: string) => lyrics.replace(/\[[^\]]*\]/g, " ").trim() || lyrics;

/** A song as the agent recognises it, with all settings that the last customer's song may have left in the form. */
export function describeSong(
  request: MusicCoverRequest,
  { audio, template, catalog }: SongContext,
): OrderDescription {
  const isTemplate = template !== null && "styleId" in request && request.styleId === template.id;
  const defaults = defaultSettings("operation" in request ? "generate" : "cover", catalog);
  /** An unchanged template is described by its name. It has its own settings, and exclusions in English. */
  const tuned = (setting: keyof typeof defaults) => (value: unknown) =>
    isTemplate || value === defaults[setting] ? {} : TUNED;
  // A composition has no recording, although the studio may still hold that of the last cover.
  const recording = "operation" in request ? "" : recordingTitle(audio?.fileName ?? "");
  const source = () => ({ words: [recording], files: audio ? [orderedSource(audio)] : [] });

  return describeRequest<MusicCoverRequest>(request, {
    operation: "invisible",
    negativeTags: (exclusions) => (isTemplate ? {} : { choices: [`بدون ${exclusions}`] }),
    mode: (mode) => (mode === "instrumental" ? { choices: ["موسيقى بدون غناء"] } : {}),
    voiceGender: (voice) => ({
      choices: AI_MUSIC_COVER_VOICES.filter(({ id }) => id === voice).map(({ title }) => title),
    }),
    duration: (seconds) => ({ choices: [`المدة ${formatPlaybackTime(seconds)}`] }),
    fileName: source,
    fileSize: "invisible",
    mimeType: "invisible",
    sourceOrderId: source,
    sourceAudioId: "invisible",
    // Many recordings have the same name, such as "تسجيل 1". Then the lyrics tell the songs apart, if there are any.
    sourceDurationSeconds: (seconds) =>
      request.lyrics ? {} : { choices: [`مدة التسجيل ${formatPlaybackTime(seconds)}`] },
    title: (title) => (title === recording ? {} : { words: [title] }),
    style(style) {
      // Presets and templates have Arabic names, but their texts are English.
      const preset = AI_MUSIC_COVER_STYLE_PRESETS.find(({ prompt }) => prompt === style);
      const name = isTemplate ? template.label : preset?.title;
      // Without lyrics, the style says most about the song. Else it is a choice, as a restart loses the template's name.
      return request.lyrics ? { choices: [name ?? style] } : { choices: name ? [name] : [], words: [style] };
    },
    styleId: "invisible",
    styleVersion: "invisible",
    derivedFrom: "invisible",
    model: tuned("model"),
    fidelity: tuned("fidelity"),
    variety: tuned("variety"),
    audioWeight: tuned("audioWeight"),
    styleWeight: tuned("styleWeight"),
    weirdnessConstraint: tuned("weirdnessConstraint"),
    lyrics: (lyrics) => ({ words: [withoutLabels(lyrics)] }),
  });
}

function defaultSettings(studioOperation: StudioOperation, catalog: MusicCoverCatalog | null) {
  const form = formOf({ ...firstDraft(), studioOperation });
  const { preferredModel: model } = musicFormLimits(form, catalog);
  return { ...form, ...effectiveWeights(form, catalog), model };
}

const orderedSource = (audio: MusicSourceAudio) =>
  audio.kind === "generated" && !audio.fileSize
    ? { identity: `${audio.sourceOrderId} ${audio.sourceAudioId}` }
    : orderedRecording(audio.fileName, audio.fileSize ?? 0);
