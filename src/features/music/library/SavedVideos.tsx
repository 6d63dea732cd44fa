/*
 * Shows the lyric videos that the export controller holds as pressable rows, or an empty state
 * that also carries the loading and error texts. The component keeps no state: the videos, their
 * load status and the actions all arrive through one prop.
 */
import { SVListRow, SVSurface } from "../../../ui";
import { EmptyLibrary } from "../../ai/shared/library/EmptyLibrary";
import type { LyricVideoExportController } from "../../lyrics/video";
import { formatHistoryDate } from "../replies/formats";

export interface SavedVideosProps {
  lyricVideo: Pick<LyricVideoExportController, "library" | "libraryStatus" | "openSaved" | "refreshLibrary">;
}

/** The lyric videos that are stored on the phone. */
export function SavedVideos({ lyricVideo }: SavedVideosProps) {
  const { library: videos, libraryStatus, openSaved, refreshLibrary } = lyricVideo;
  // The status is only read while the list is empty, so a failed refresh leaves the rows that are
  // already listed in place, without an error text.
  if (!videos.length) {
    return (
      <EmptyLibrary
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
    <SVSurface bordered>
      {videos.map((video, index) => (
        <SVListRow
          key={video.id}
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
