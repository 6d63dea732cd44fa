import { useEffect, useRef } from "react";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { useWorkUnderWay } from "../../../../frame/useWorkUnderWay";
import type { AccountScope } from "../../../../services/session/accountScope";
import { lyricVideoAvailable } from "../renderer";
import { createLyricVideoExport, type LyricVideoExportState } from "./lyricVideoExport";

interface LyricVideoExportOptions {
  /** Of the signed-in account; another one starts anew. */
  scope: AccountScope;
  /** Shows a short text to the person. */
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

/** A video that is being made, or that nobody has saved yet, would be lost with the screen. */
function isAtStake(state: LyricVideoExportState): boolean {
  return "progress" in state || ("localSaved" in state && !state.localSaved);
}
