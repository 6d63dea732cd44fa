import { useEffect, useState, useSyncExternalStore } from "react";
import { View, type StyleProp, type ViewStyle } from "react-native";
import { useScreenInFront } from "../../../frame/screenInFront";
import { createVideoPlayer, VideoView } from "../../../platform/video";
import { ON_FILL, SVIcon, SVPressable, SVSpinner } from "../../../ui";
import { createBannerPlayback } from "./bannerPlayback";
import type { BannerStyles } from "./bannerStyles";
import { VideoPlaceholder, VideoPoster } from "./VideoPoster";

interface BannerVideoProps {
  /** Played first: the local copy, where there is one. */
  uri: string;
  /** The remote address. */
  fallbackUri: string;
  posterUri: string;
  posterFallbackUri: string;
  style?: StyleProp<ViewStyle>;
  styles: BannerStyles;
}

/** The announcement's video: it rests until play is pressed, then goes round with its sound. */
export function BannerVideo(props: BannerVideoProps) {
  const { uri, fallbackUri, posterUri, posterFallbackUri, styles } = props;
  return uri.trim() ? (
    <PlayedVideo key={`${uri} ${fallbackUri}`} {...props} />
  ) : (
    <VideoPlaceholder styles={styles} failed posterUri={posterUri} posterFallbackUri={posterFallbackUri} />
  );
}

function PlayedVideo({ uri, fallbackUri, posterUri, posterFallbackUri, style, styles }: BannerVideoProps) {
  const [player] = useState(() => createVideoPlayer({ loop: true }));
  const [playback] = useState(() => createBannerPlayback(player, fallbackUri.trim()));
  const { isPlaying, picture, hasFailed } = useSyncExternalStore(playback.subscribe, playback.snapshot);
  const [isPosterMissing, setPosterMissing] = useState(false);
  const isInFront = useScreenInFront();

  useEffect(() => playback.start(uri.trim()), [playback, uri]);
  useEffect(() => {
    if (!isInFront) playback.pause();
  }, [playback, isInFront]);

  const posters = { styles, posterUri, posterFallbackUri };
  if (hasFailed) return <VideoPlaceholder {...posters} failed />;

  const hasPoster = Boolean(posterUri || posterFallbackUri) && !isPosterMissing;
  const isPictureSeen = picture === "video" || (picture === "preview" && !hasPoster);
  return (
    <View style={style}>
      <VideoView player={player} fit="cover" onFirstFrame={playback.noteFirstFrame} style={styles.fill} />
      {isPictureSeen ? null : <VideoPoster {...posters} onNoPoster={() => setPosterMissing(true)} />}
      {isPlaying ? (
        <SVPressable
          aria-label="إيقاف الفيديو مؤقتًا"
          hitSlop={8}
          onPress={playback.togglePlayback}
          style={[styles.badge, styles.corner]}
        >
          {picture === "video" ? (
            <SVIcon name="pause" size={17} color={ON_FILL} />
          ) : (
            <SVSpinner size="small" color={ON_FILL} />
          )}
        </SVPressable>
      ) : (
        <View style={styles.centre}>
          <SVPressable
            aria-label="تشغيل الفيديو"
            onPress={playback.togglePlayback}
            style={[styles.badge, styles.playButton]}
          >
            <SVIcon name="play" size={26} color={ON_FILL} />
          </SVPressable>
        </View>
      )}
    </View>
  );
}
