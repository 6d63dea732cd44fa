import { bidiName } from "../../../lib/display";
import type { OrderedWorkProps } from "../../ai/shared/controls/OrderedWork";
import { shortened } from "../../ai/shared/orderName";
import { AI_MUSIC_COVER_VOICES } from "../catalog/musicChoices";
import { AI_MUSIC_COVER_STYLE_PRESETS } from "../catalog/stylePresets";
import type { CompositionOrigin } from "../composition/compositionForm";
import type { MusicCoverRequest } from "../form/musicRequest";
import { formatPlaybackTime } from "../replies/formats";
import { recordingTitle } from "../songTitle";
import type { MusicSourceAudio } from "../source/musicSource";

/** Two such names fit on a line. */
const MAX_NAME_CHARS = 20;

/** Labels such as "[Female Lead]" say little about whose song it is. */
const withoutLabels = (lyrics: string) => lyrics.replace(/\[[^\]]*\]/g, " ").trim() || lyrics;

const named = (name: string) => bidiName(shortened(name, MAX_NAME_CHARS));

/** Presets and templates have Arabic names, but their texts are English. */
function styleName({ style = "", ...request }: MusicCoverRequest, template: Template | null): string {
  if (template && "styleId" in request && request.styleId === template.id) return template.label;
  return AI_MUSIC_COVER_STYLE_PRESETS.find(({ prompt }) => prompt === style)?.title ?? style;
}

type Template = Pick<CompositionOrigin, "id" | "label">;

/**
 * The song of a request, as the agent recognises it: its names and settings on one line, its words on the next. `template`:
 * the one that the form was filled from.
 */
export function orderedSong(
  request: MusicCoverRequest,
  audio: MusicSourceAudio | null,
  template: Template | null,
): OrderedWorkProps {
  const { title = "", duration, mode, voiceGender, lyrics, style = "" } = request;
  const recording = "operation" in request ? "" : recordingTitle(audio?.fileName ?? "");
  const voice = AI_MUSIC_COVER_VOICES.find(({ id }) => id === voiceGender);
  // With large fonts, the end of the line is cut off, and there a name is still recognised.
  const details = [
    mode === "instrumental" ? "موسيقى بدون غناء" : voice?.title,
    duration && `المدة ${formatPlaybackTime(duration)}`,
    lyrics && style && named(styleName(request, template)),
    title && recording && title !== recording
      ? `${named(title)} من ${named(recording)}`
      : bidiName(title || recording),
  ];
  return { texts: [details.filter(Boolean).join(" · "), lyrics ? withoutLabels(lyrics) : style] };
}
