import { useEffect, useState, useSyncExternalStore, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import { filmPages } from "./native/lyricVideo/page/filmPages";
import type FilmPage from "./native/lyricVideo/page/FilmPage";

/** The hidden web page in which the phone draws lyric videos. It is mounted only while there is something to draw. */
export function LyricFilmPage() {
  const { page } = useSyncExternalStore(filmPages.subscribe, filmPages.snapshot);
  return page ? <OpenPage key={page} page={page} /> : null;
}

function OpenPage({ page }: { page: number }) {
  const [Page, setPage] = useState<ComponentType<Parameters<typeof FilmPage>[0]> | null>(null);
  useEffect(() => {
    import("./native/lyricVideo/page/FilmPage").then(
      (loaded) => setPage(() => loaded.default),
      filmPages.closePage,
    );
  }, []);
  return Page ? (
    <View aria-hidden style={styles.hidden}>
      <Page
        {...filmPages.bridgeOf(page)}
        // By default, Expo would reload the page, but Android requires that a view without its process is destroyed.
        dom={{ onRenderProcessGone: filmPages.closePage }}
      />
    </View>
  ) : null;
}

const styles = StyleSheet.create({
  // Android suspends a page that isn't in the window or has no size.
  hidden: { position: "absolute", width: 1, height: 1, opacity: 0, pointerEvents: "none" },
});
