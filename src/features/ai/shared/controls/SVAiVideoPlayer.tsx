import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { createVideoPlayer, VideoView, type VideoStatus } from "../../../../platform/video";
import { DarkMode, ON_FILL, SV_RADIUS, SV_SPACE, SVButton, SVIcon, SVSpinner, SVText } from "../../../../ui";

interface SVAiVideoPlayerProps {
  /** A link or a file of the app. */
  uri: string;
  /** Identifies the video, so that it doesn't restart when `uri` changes from its link to its copy on the phone. */
  videoId?: string;
  autoPlay?: boolean;
  loop?: boolean;
  /** Runs before the video is loaded again, for example to get a newer link. */
  onRetry?: () => unknown;
  style?: StyleProp<ViewStyle>;
}

export function SVAiVideoPlayer(props: SVAiVideoPlayerProps) {
  return <LoadedVideo key={`${props.videoId ?? props.uri} ${Boolean(props.loop)}`} {...props} />;
}

function LoadedVideo({ uri, autoPlay = false, loop = false, onRetry, style }: SVAiVideoPlayerProps) {
  const [player] = useState(() => createVideoPlayer({ loop }));
  const [status, setStatus] = useState<VideoStatus>("loading");
  const isShown = useRef(false);
  const newestUri = useRef(uri);
  const hasStarted = useRef(false);

  async function load(): Promise<void> {
    hasStarted.current = false;
    await player.replace(newestUri.current);
  }

  useEffect(() => {
    newestUri.current = uri;
  }, [uri]);

  const handleStatus = useEffectEvent((updated: VideoStatus) => {
    setStatus(updated);
    if (updated !== "readyToPlay" || !autoPlay || hasStarted.current) return;
    try {
      player.seek(0);
      player.play();
      hasStarted.current = true;
    } catch {
      // Tries again when the player is ready the next time.
    }
  });

  const loadFirst = useEffectEvent(() => load().catch(() => isShown.current && setStatus("error")));

  useEffect(() => {
    isShown.current = true;
    const stopListening = player.onStatus(handleStatus);
    void loadFirst();
    return () => {
      isShown.current = false;
      stopListening();
      player.pause();
      // The view must have released the player first.
      setTimeout(player.release);
    };
  }, [player]);

  async function retry(): Promise<void> {
    setStatus("loading");
    try {
      await onRetry?.();
      if (isShown.current) await load();
    } catch {
      if (isShown.current) setStatus("error");
    }
  }

  return (
    // One object instead of a list: in a list, phones keep an earlier aspect ratio although a later style resets it.
    <View style={StyleSheet.flatten([styles.frame, style])}>
      <VideoView player={player} fit="contain" controls style={StyleSheet.absoluteFill} />
      {status === "loading" || status === "idle" ? (
        <View style={[styles.cover, styles.untouched]}>
          <SVSpinner label="جاري تحميل الفيديو" color={ON_FILL} />
        </View>
      ) : null}
      {status === "error" ? (
        <View style={[styles.cover, styles.error]}>
          <DarkMode value={true}>
            <SVIcon name="videocam-off-outline" size={30} color={ON_FILL} />
            <SVText align="center">تعذر تشغيل الفيديو. تحقق من الاتصال.</SVText>
            <SVButton
              title="إعادة المحاولة"
              label="إعادة تحميل الفيديو"
              variant="secondary"
              compact
              onPress={() => void retry()}
            />
          </DarkMode>
        </View>
      ) : null}
    </View>
  );
}

// Black in both modes.
const BLACK = "#000000";

const styles = StyleSheet.create({
  frame: {
    width: "100%",
    aspectRatio: 16 / 9,
    overflow: "hidden",
    borderRadius: SV_RADIUS.md,
    backgroundColor: BLACK,
  },
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    gap: SV_SPACE[2],
    padding: SV_SPACE[3],
  },
  untouched: { pointerEvents: "none" },
  error: { backgroundColor: BLACK },
});
