import { useState } from "react";
import { View } from "react-native";
import { ON_FILL, SVIcon, SVStoredImage, SVText } from "../../../ui";
import { PictureBackdrop } from "./PictureBackdrop";
import type { BannerStyles } from "./bannerStyles";

const MOST_REMEMBERED = 96;

/** Remote posters that could not be loaded in this run; they are not asked for again. */
const failedPosterUrls = new Set<string>();

function rememberFailure(url: string) {
  if (failedPosterUrls.size > MOST_REMEMBERED) failedPosterUrls.clear();
  failedPosterUrls.add(url);
}

interface VideoPosterProps {
  styles: BannerStyles;
  posterUri?: string;
  /** The remote address, which gets its turn when the local copy cannot be shown. */
  posterFallbackUri?: string;
  failed?: boolean;
}

/** Stands for a video whose picture is not to be seen yet. */
export function VideoPoster(props: VideoPosterProps) {
  const { styles, posterUri = "", posterFallbackUri = "", failed = false } = props;
  const remote = posterFallbackUri.trim();
  const [broken, setBroken] = useState<readonly string[]>([]);
  const shown = failedPosterUrls.has(remote)
    ? ""
    : [posterUri, remote].find((uri) => uri && !broken.includes(uri));

  const passOver = (uri: string) => {
    setBroken([...broken, uri]);
    if (uri === remote || broken.includes(remote)) rememberFailure(remote);
  };
  return (
    <View style={styles.poster}>
      {/* Where it failed, the button to try again stands in the icon's place. */}
      <PictureBackdrop styles={styles} icon={failed ? undefined : "images-outline"} />
      {shown ? (
        <SVStoredImage uri={shown} style={styles.fill} fadeDuration={140} onError={() => passOver(shown)} />
      ) : null}
      <View style={styles.tint} />
      <View style={styles.posterLabel}>
        <SVIcon name="videocam-outline" size={13} color={ON_FILL} />
        <SVText isDarkMode style={styles.onGlass}>
          {failed ? "تعذر تشغيل الفيديو" : "فيديو"}
        </SVText>
      </View>
    </View>
  );
}

/** A video that is not the one looked at. */
export function VideoPlaceholder(props: VideoPosterProps) {
  const { styles } = props;
  return (
    <View style={styles.standBy}>
      <VideoPoster {...props} />
      <View style={styles.centre}>
        <View style={styles.badge}>
          <SVIcon name="play" size={20} color={ON_FILL} />
        </View>
      </View>
    </View>
  );
}
