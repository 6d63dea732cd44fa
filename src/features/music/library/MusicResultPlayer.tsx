import { SVAudioPlayerTransport } from "../../ai/shared/controls/SVAudioPlayerTransport";
import type { MusicPlaybackSource } from "../playback/linkRenewal";
import type { MusicTrackMedia } from "../playback/useAiMusicTrackMedia";

interface MusicResultPlayerProps {
  media: MusicTrackMedia;
  /** Unique among all sounds that the screen can play. */
  playbackKey: string;
  source: MusicPlaybackSource;
}

/** The player of one sound. All share one audio player, which plays the one that was started last. */
export function MusicResultPlayer({ media, playbackKey, source }: MusicResultPlayerProps) {
  const isActive = media.activePlaybackKey === playbackKey;
  return (
    <SVAudioPlayerTransport
      active={isActive}
      player={media.player}
      phase={isActive ? media.playbackPhase : "idle"}
      loadingProgress={isActive ? media.playbackProgress : 0}
      error={isActive ? media.playbackError : ""}
      onPlay={() => void media.togglePlayback(playbackKey, source)}
      onSeek={media.seekTo}
    />
  );
}
