import { useEffect, useReducer, useState } from "react";
import type { AppNavigation } from "../../frame/navigation";
import type { AiWorkspaceTab } from "../ai/shared/controls/SVAiWorkspaceTabs";
import { useAiMusicAssistant } from "../lyrics/assistant";
import { useLyricVideoExport } from "../lyrics/video";
import { backingOf } from "./composition/backing";
import { isComposition, type StudioOperation } from "./form/musicForm";
import { trackKey } from "./library/libraryOrders";
import { useMusicStudioOrders } from "./orders/useMusicStudioOrders";
import { trackSource } from "./playback/linkRenewal";
import { useAiMusicTrackMedia } from "./playback/useAiMusicTrackMedia";
import { useMusicPoints } from "./points/useMusicPoints";
import { useAiMusicProcessing } from "./processing/useAiMusicProcessing";
import { safeCoverFileName } from "./replies/formats";
import type { MusicTrack } from "./replies/musicTracks";

const POINTS_SETTLE_MS = 300;

export type MusicStudio = ReturnType<typeof useMusicStudio>;

/** The whole state of the studio's screen. The panels get the parts that they need. */
export function useMusicStudio(navigation: AppNavigation) {
  const [tab, setTab] = useState<AiWorkspaceTab>("create");
  const [isComposing, setComposing] = useState(false);
  const [isRefreshing, setRefreshing] = useState(false);
  const [libraryOpenings, countOpenings] = useReducer((count: number) => count + 1, 0);
  const showLibrary = () => {
    setTab("library");
    countOpenings();
  };

  const orders = useMusicStudioOrders({ isLibraryShown: tab === "library", showLibrary });
  const { accountScope, discoveryScope, paymentMethod, data, form, source } = orders;
  const { values, actions } = form;

  const points = useMusicPoints(accountScope, discoveryScope);
  // An order may have been paid with points. A purchase of points reloads the balance itself.
  const arePointsOld = tab === "create" && points.balanceDirty && !points.open;
  const reloadPoints = points.reload;
  useEffect(() => {
    if (!arePointsOld) return undefined;
    // A paid order marks the balance as out of date several times. Each time, a running load would be dropped.
    const timer = setTimeout(reloadPoints, POINTS_SETTLE_MS);
    return () => clearTimeout(timer);
  }, [arePointsOld, reloadPoints]);

  const media = useAiMusicTrackMedia();
  const lyricVideo = useLyricVideoExport({ scope: accountScope, onNotice: orders.showNotice });
  const isVideoOpen = lyricVideo.state.phase !== "idle" && lyricVideo.state.phase !== "cancelled";
  const pauseSong = media.pause;
  useEffect(() => {
    // The dialog of the lyric video covers the song's player.
    if (isVideoOpen) pauseSong();
  }, [isVideoOpen, pauseSong]);
  const processing = useAiMusicProcessing({
    scope: accountScope,
    navigation,
    catalog: data.catalog,
    paymentMethod,
    history: data.history,
    loadHistory: data.loadHistory,
    downloadLink: media.downloadLink,
    readUpload: source.readUpload,
    rememberUpload: source.rememberUpload,
    discardUpload: source.discardUpload,
    onSubmitted: orders.onSubmitted,
    onReconcile: orders.onReconcile,
    onTimelineReady(job) {
      // Unlike `showLibrary`, this keeps the song in view.
      setTab("library");
      void lyricVideo.run(job);
    },
  });
  const assistant = useAiMusicAssistant({
    paymentMethod,
    discoveryScope,
    lyrics: values.lyrics,
    mode: values.mode,
    preferredVoice: values.voice,
    preferredBacking: isComposition(values) ? backingOf(values.composition) : "auto",
    composition: isComposition(values),
    onApply: actions.applyAssistantRecommendation,
  });

  // The next account starts on the first tab.
  const [owner, setOwner] = useState(accountScope);
  if (owner !== accountScope) {
    setOwner(accountScope);
    setTab("create");
  }

  async function refresh(): Promise<void> {
    if (isRefreshing) return;
    setRefreshing(true);
    await Promise.allSettled([
      data.loadCatalog(),
      assistant.refreshAvailability({ force: true }),
      data.loadHistory({ silent: true }),
    ]);
    setRefreshing(false);
  }

  return {
    tab,
    setTab,
    showLibrary,
    libraryOpenings,
    orders,
    points,
    media,
    lyricVideo,
    processing,
    assistant,
    isComposing,
    setComposing,
    isRefreshing,
    refresh: () => void refresh(),
    /** Source and form can't be changed while this is true. */
    isBusy: source.picking || orders.creating || processing.busy,
    isAssistantBusy: Boolean(assistant.busy),

    /** Opens the create tab with a source of the library, if it was accepted. */
    createFrom(isTaken: boolean, operation: StudioOperation): void {
      if (!isTaken) return;
      actions.changeStudioOperation(operation);
      setTab("create");
    },
    download: (track: MusicTrack, index: number, orderId: string) =>
      void media.downloadTrack(
        trackKey(orderId, track, index),
        safeCoverFileName(track, index),
        trackSource(orderId, track),
      ),
  };
}
