/*
 * Decides which tools a finished track gets. Each entry joins its texts and icon with a test that
 * needs two consents: the server must support the operation, and the track must carry the matching
 * flag. `processesOf` runs these tests and keeps the order of the list, so moving an entry moves
 * its button.
 */
import { lyricVideoAvailable } from "../../lyrics/video";
import type { SVIconName } from "../../../ui";
import type { MusicProcessingCapabilities } from "../catalog/coverCatalog";
import type { MusicOperation } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";

/** A tool for finished tracks. Each use is a separate order. */
export type MusicProcess = Exclude<MusicOperation, "cover" | "generate">;

interface TrackProcess {
  id: MusicProcess;
  /** The title of its button. */
  action: string;
  icon: SVIconName;
  /** The title of its dialog. */
  title: string;
  /**
   * Gets a partial track, because flags are absent when the server sent only an address. The
   * entries compare with `=== true`, so an absent flag hides the tool.
   */
  isOffered: (server: MusicProcessingCapabilities, track: Partial<MusicTrack>) => boolean;
}

/** In the order in which they are shown. */
export const TRACK_PROCESSES: readonly TrackProcess[] = [
  {
    id: "separation",
    action: "فصل الصوت",
    icon: "git-branch-outline",
    title: "فصل المسارات",
    // Needs at least one separation mode, as the user would otherwise have nothing to choose. With
    // an empty list the tool stays hidden even if the track allows it.
    isOffered: (server, track) => server.separationModes.length > 0 && track.canSeparate === true,
  },
  {
    id: "replace",
    action: "تعديل مقطع",
    icon: "cut-outline",
    title: "تعديل مقطع",
    isOffered: (server, track) => server.editModes.includes("replace") && track.canReplace === true,
  },
  {
    id: "extend",
    action: "تمديد الأغنية",
    icon: "arrow-forward-circle-outline",
    title: "تمديد الأغنية",
    isOffered: (server, track) => server.editModes.includes("extend") && track.canExtend === true,
  },
  {
    id: "lyrics_timing",
    action: "فيديو كلمات",
    icon: "text-outline",
    title: "فيديو كلمات الأغنية",
    // The only tool with a third condition, `lyricVideoAvailable()`, which depends on neither the
    // server's capabilities nor the track.
    isOffered: (server, track) =>
      server.lyricsTiming && track.canLyricsTiming === true && lyricVideoAvailable(),
  },
  {
    id: "wav",
    action: "تحويل WAV",
    icon: "musical-note-outline",
    title: "تحويل إلى WAV",
    isOffered: (server, track) => server.wav && track.canConvertWav === true,
  },
];

export const processesOf = (server: MusicProcessingCapabilities, track: Partial<MusicTrack>) =>
  TRACK_PROCESSES.filter(({ isOffered }) => isOffered(server, track));
