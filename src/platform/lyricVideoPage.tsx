import { useEffect, useState, useSyncExternalStore, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import { videoPages } from "./native/lyricVideo/page/videoPages";
import type VideoPage from "./native/lyricVideo/page/VideoPage";

/** The hidden web page in which the phone draws lyric videos. It is mounted only while there is something to draw. */
export function LyricVideoPage() {
  const { page } = useSyncExternalStore(videoPages.subscribe, videoPages.snapshot);
  return page ? <OpenPage key={page} page={page} /> : null;
}

function OpenPage({ page }: { page: number }) {
  const [Page, setPage] = useState<ComponentType<Parameters<typeof VideoPage>[0]> | null>(null);
  useEffect(() => {
    import("./native/lyricVideo/page/VideoPage").then(
      (loaded) => setPage(() => loaded.default),
      videoPages.closePage,
    );
  }, []);
  return Page ? (
    <View aria-hidden style={styles.hidden}>
      <Page
        {...videoPages.bridgeOf(page)}
        // By default, Expo would reload the page, but Android requires that a view without its process is destroyed.
        dom={{ onRenderProcessGone: videoPages.closePage }}
      />
    </View>
  ) : null;
}

const styles = StyleSheet.create({
  // Android suspends a page that isn't in the window or has no size.
  hidden: { position: "absolute", width: 1, height: 1, opacity: 0, pointerEvents: "none" },
});
