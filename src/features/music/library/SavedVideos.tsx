import { SVListRow, SVSurface } from "../../../ui";
import { EmptyLibrary } from "../../ai/shared/library/EmptyLibrary";
import type { LyricVideoExportController } from "../../lyrics/video";
import { formatHistoryDate } from "../replies/formats";

export interface SavedVideosProps {
  isDarkMode: boolean;
  lyricVideo: Pick<LyricVideoExportController, "library" | "libraryStatus" | "openSaved" | "refreshLibrary">;
}

/** The lyric videos that are stored on the phone. */
export function SavedVideos({ isDarkMode, lyricVideo }: SavedVideosProps) {
  const { library: videos, libraryStatus, openSaved, refreshLibrary } = lyricVideo;
  if (!videos.length) {
    return (
      <EmptyLibrary
        isDarkMode={isDarkMode}
        library={{
          loading: libraryStatus === "loading",
          error: libraryStatus === "failed" ? "تعذر فتح الفيديوهات المحفوظة. أعد المحاولة." : "",
          reload: () => refreshLibrary().catch(() => undefined),
        }}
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
          onPress={() => void openSaved(video)}
        />
      ))}
    </SVSurface>
  );
}
