import { SVEmptyState, SVListRow, SVSurface } from "../../../ui";
import type { SavedLyricVideo } from "../../lyrics/video";
import { formatHistoryDate } from "../replies/formats";

interface SavedVideosProps {
  isDarkMode: boolean;
  videos: readonly SavedLyricVideo[];
  onOpen: (video: SavedLyricVideo) => void;
}

/** The lyric videos that the phone keeps. */
export function SavedVideos({ isDarkMode, videos, onOpen }: SavedVideosProps) {
  if (!videos.length) {
    return (
      <SVEmptyState
        isDarkMode={isDarkMode}
        icon="videocam-outline"
        title="آخر خمسة فيديوهات كلمات محفوظة تظهر هنا."
      />
    );
  }
  return (
    <SVSurface isDarkMode={isDarkMode} bordered>
      {videos.map((video, index) => (
        <SVListRow
          key={video.id}
          isDarkMode={isDarkMode}
          icon="play"
          title={video.title}
          subtitle={formatHistoryDate(video.createdAt)}
          divider={index > 0}
          onPress={() => onOpen(video)}
        />
      ))}
    </SVSurface>
  );
}
