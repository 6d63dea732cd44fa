import { bidiName } from "../../../lib/display";
import type { OrderedWorkProps } from "../../ai/shared/controls/OrderedWork";
import { shortened } from "../../ai/shared/orderName";
import { AI_MUSIC_COVER_VOICES } from "../catalog/musicChoices";
import type { MusicCoverRequest } from "../form/musicRequest";
import { formatPlaybackTime } from "../replies/formats";
import { recordingTitle } from "../songTitle";
import type { MusicSourceAudio } from "../source/musicSource";

/** Two such names fit on a line. */
const MAX_NAME_CHARS = 20;

/** Labels such as "[Female Lead]" say little about whose song it is. */
const withoutLabels = (lyrics: string) => lyrics.replace(/\[[^\]]*\]/g, " ").trim() || lyrics;

const named = (name: string) => bidiName(shortened(name, MAX_NAME_CHARS));

/** The song of a request, as the agent recognises it: its names and settings on one line, its words on the next. */
export function orderedSong(request: MusicCoverRequest, audio: MusicSourceAudio | null): OrderedWorkProps {
  const { title = "", duration, mode, voiceGender, lyrics, style = "" } = request;
  const recording = "operation" in request ? "" : recordingTitle(audio?.fileName ?? "");
  const voice = AI_MUSIC_COVER_VOICES.find(({ id }) => id === voiceGender);
  // With large fonts, the end of the line is cut off, and there a name is still recognised.
  const details = [
    mode === "instrumental" ? "موسيقى بدون غناء" : voice?.title,
    duration && `المدة ${formatPlaybackTime(duration)}`,
    title && recording && title !== recording
      ? `${named(title)} من ${named(recording)}`
      : bidiName(title || recording),
  ];
  return { texts: [details.filter(Boolean).join(" · "), lyrics ? withoutLabels(lyrics) : style] };
}
