import { useEffect, useRef } from "react";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { useWorkUnderWay } from "../../../../frame/useWorkUnderWay";
import type { AccountScope } from "../../../../services/session/accountScope";
import { lyricVideoAvailable } from "../renderer";
import { createLyricVideoExport, type LyricVideoExportState } from "./lyricVideoExport";

interface LyricVideoExportOptions {
  /** The signed-in account. Another one gets a new export. */
  scope: AccountScope;
  /** Shows a short text to the user. */
  onNotice: (text: string) => void;
}

export type LyricVideoExportController = ReturnType<typeof useLyricVideoExport>;

/** The lyric videos of a screen. */
export function useLyricVideoExport({ scope, onNotice }: LyricVideoExportOptions) {
  const latestNotice = useRef(onNotice);
  useEffect(() => {
    latestNotice.current = onNotice;
  });
  const [
    { state, library, libraryStatus, keptJob },
    { run, retry, cancel, release, openSaved, refreshLibrary, save, share },
  ] = useOwnedStore(scope, () => createLyricVideoExport(scope, (text) => latestNotice.current(text)));
  useWorkUnderWay(isAtStake(state));
  return {
    available: lyricVideoAvailable(),
    state,
    library,
    libraryStatus,
    canRetry: keptJob !== null,
    run,
    retry,
    cancel,
    release,
    openSaved,
    refreshLibrary,
    save,
    share,
  };
}

/** True while a video is being made or isn't saved yet. It would be lost if the screen were closed. */
function isAtStake(state: LyricVideoExportState): boolean {
  return "progress" in state || ("localSaved" in state && !state.localSaved);
}
