import { useState } from "react";
import { View } from "react-native";
import { ON_FILL, SVIcon, SVStoredImage, SVText } from "../../../ui";
import { PictureBackdrop } from "./PictureBackdrop";
import type { BannerStyles } from "./bannerStyles";

const MAX_REMEMBERED = 96;

/** Remote posters that could not be loaded. They aren't requested again until the app is restarted. */
const failedPosterUrls = new Set<string>();

function rememberFailure(url: string) {
  if (failedPosterUrls.size > MAX_REMEMBERED) failedPosterUrls.clear();
  failedPosterUrls.add(url);
}

interface VideoPosterProps {
  styles: BannerStyles;
  posterUri?: string;
  /** The remote address, for a local copy that can't be shown. */
  posterFallbackUri?: string;
  failed?: boolean;
}

/** Covers a video that doesn't show a picture yet. */
export function VideoPoster(props: VideoPosterProps) {
  const { styles, posterUri = "", posterFallbackUri = "", failed = false } = props;
  const remote = posterFallbackUri.trim();
  const [broken, setBroken] = useState<readonly string[]>([]);
  const shown = failedPosterUrls.has(remote)
    ? ""
    : [posterUri, remote].find((uri) => uri && !broken.includes(uri));

  const skip = (uri: string) => {
    setBroken([...broken, uri]);
    if (uri === remote || broken.includes(remote)) rememberFailure(remote);
  };
  return (
    <View style={styles.poster}>
      {/* After a failure, the button to try again is in the icon's place. */}
      <PictureBackdrop styles={styles} icon={failed ? undefined : "images-outline"} />
      {shown ? (
        <SVStoredImage uri={shown} style={styles.fill} fadeDuration={140} onError={() => skip(shown)} />
      ) : null}
      <View style={styles.tint} />
      <View style={styles.posterLabel}>
        <SVIcon name="videocam-outline" size={13} color={ON_FILL} />
        <SVText style={styles.onGlass}>{failed ? "تعذر تشغيل الفيديو" : "فيديو"}</SVText>
      </View>
    </View>
  );
}

/** For a video on a page that isn't the current one. */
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
