import { useEffect, useState, useSyncExternalStore } from "react";
import { View, type StyleProp, type ViewStyle } from "react-native";
import { useScreenInFront } from "../../../frame/screenInFront";
import { createVideoPlayer, VideoView } from "../../../platform/video";
import { ON_FILL, SVIcon, SVPressable, SVSpinner, SVText } from "../../../ui";
import { createBannerPlayback } from "./bannerPlayback";
import type { BannerSlide } from "./bannerSlides";
import type { BannerStyles } from "./bannerStyles";
import { fetchVideo } from "./useBannerSlides";
import { VideoPoster } from "./VideoPoster";

interface BannerVideoProps {
  slide: BannerSlide;
  style?: StyleProp<ViewStyle>;
  styles: BannerStyles;
}

/** The remote address is only a fallback once the local copy has been made or has failed. */
export const postersOf = ({ posterUri, posterUrl }: BannerSlide) => ({
  posterUri,
  posterFallbackUri: posterUri && posterUrl,
});

/**
 * The announcement's video. It is paused until the user presses play, and then repeats with sound. If it has a poster,
 * it isn't downloaded before the first press.
 */
export function BannerVideo({ slide, style, styles }: BannerVideoProps) {
  const [player] = useState(() => createVideoPlayer({ loop: true }));
  const [playback] = useState(() =>
    createBannerPlayback(player, slide.url, (onProgress) => fetchVideo(slide, onProgress)),
  );
  const { isPlaying, picture, hasFailed, fetched } = useSyncExternalStore(
    playback.subscribe,
    playback.snapshot,
  );
  const isInFront = useScreenInFront();
  // Also false if the poster can't be loaded: on a slow connection, the video would take much longer.
  const needsPreview = !slide.posterUrl;

  useEffect(() => playback.start(), [playback]);
  useEffect(() => {
    if (needsPreview) playback.prepare();
  }, [playback, needsPreview]);
  useEffect(() => {
    if (!isInFront) playback.pause();
  }, [playback, isInFront]);

  const posters = { styles, ...postersOf(slide) };
  const isPictureSeen = !hasFailed && (picture === "video" || (picture === "preview" && needsPreview));
  return (
    <View style={style}>
      <VideoView player={player} fit="cover" onFirstFrame={playback.noteFirstFrame} style={styles.fill} />
      {isPictureSeen ? null : <VideoPoster {...posters} failed={hasFailed} />}
      {isPlaying ? (
        <SVPressable
          aria-label="إيقاف الفيديو مؤقتًا"
          hitSlop={8}
          onPress={playback.togglePlayback}
          style={[styles.badge, styles.corner]}
        >
          {picture === "video" ? (
            <SVIcon name="pause" size={17} color={ON_FILL} />
          ) : fetched ? (
            <SVText style={styles.onGlass}>{`${Math.floor(fetched * 100)}%`}</SVText>
          ) : (
            <SVSpinner size="small" color={ON_FILL} />
          )}
        </SVPressable>
      ) : (
        <View style={styles.centre}>
          <SVPressable
            aria-label={hasFailed ? "إعادة تحميل الفيديو" : "تشغيل الفيديو"}
            onPress={playback.togglePlayback}
            style={[styles.badge, styles.playButton]}
          >
            <SVIcon name={hasFailed ? "refresh" : "play"} size={26} color={ON_FILL} />
          </SVPressable>
        </View>
      )}
    </View>
  );
}
