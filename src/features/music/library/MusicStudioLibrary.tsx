/*
 * Shows the account's results, uploads and lyric videos in three tabs and hands every action on a
 * track or order to the callbacks of its owner. On each render the history is given its names
 * once, and the counts, the order list and the uploads are all derived from that named list. Its
 * own state is just the selected tab and the track whose tools are open. Which order is expanded,
 * new or being checked comes in through `orders`.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVTabs, SVText, type SVTab } from "../../../ui";
import { EmptyLibrary } from "../../ai/shared/library/EmptyLibrary";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import type { MusicStudioOrders } from "../orders/useMusicStudioOrders";
import type { MusicTrackMedia } from "../playback/useAiMusicTrackMedia";
import type { MusicProcess } from "../processing/trackProcesses";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import { withNames } from "../songTitle";
import { listedOrders, resultsOf, trackKey, trackUse } from "./libraryOrders";
import { MusicStudioUploads } from "./MusicStudioUploads";
import { OrderCard } from "./OrderCard";
import { originalMusicUploads } from "./originalMusicUploads";
import { SavedVideos, type SavedVideosProps } from "./SavedVideos";
import { TrackCard } from "./TrackCard";
import { hasTools, TrackTools, type TrackPlace } from "./TrackTools";

/**
 * `expandedOrder` holds the id of one order, and `onExpand("")` closes it. The whole object is
 * also passed to `listedOrders`, together with the fields that aren't read here, such as
 * `focusedTitle`.
 */
type FollowedOrders = Pick<
  MusicStudioOrders,
  | "expandedOrder"
  | "onExpand"
  | "focusedOrderId"
  | "focusedTitle"
  | "focusedStartedAt"
  | "checkingOrder"
  | "onCheck"
>;

interface MusicStudioLibraryProps {
  history: readonly MusicOrder[];
  /** The state of the history's last load. */
  loading: boolean;
  /**
   * Empty if there is nothing to report. A text makes the results and uploads tabs show the notice
   * above whatever they already list, so a failed reload doesn't hide earlier entries.
   */
  error: string;
  onReload: () => void;
  /** Which order is open, new or being checked. */
  orders: FollowedOrders;
  media: MusicTrackMedia;
  lyricVideo: SavedVideosProps["lyricVideo"];
  /**
   * While this is null, the button that reuses an upload stays disabled.
   */
  catalog: MusicCoverCatalog | null;
  /** The studio is busy, so nothing new can be started. */
  disabled: boolean;
  onCover: (order: MusicOrder, track: MusicTrack) => void;
  onOriginal: (order: MusicOrder) => void;
  onUseTrack: (order: MusicOrder, track: MusicTrack) => void;
  onProcess: (operation: MusicProcess, order: MusicOrder, track: MusicTrack) => void;
  /**
   * `index` is the track's position in its order, starting at 0, whereas the fallback title on the
   * card counts from 1.
   */
  onDownload: (track: MusicTrack, index: number, orderId: string) => void;
}

type LibraryTab = "results" | "uploads" | "videos";

/** The account's finished tracks and uploads, and the lyric videos on this phone. */
export function MusicStudioLibrary({
  history,
  loading,
  error,
  onReload,
  orders,
  media,
  lyricVideo,
  catalog,
  disabled,
  ...actions
}: MusicStudioLibraryProps) {
  const [tab, setTab] = useState<LibraryTab>("results");
  // Holds ids instead of the track itself. `TrackTools` gets them together with the results of the
  // current render, so no old copy of an order is kept here.
  const [toolsPlace, setToolsPlace] = useState<TrackPlace | null>(null);
  // Everything below must start from this list and not from `history`, so that cards, tools and
  // the orders handed to the callbacks carry the same names.
  const named = withNames(history);
  const results = resultsOf(named);
  const loadState = { loading, error, reload: onReload };
  // Depends on the followed orders as well as on the history, so it is computed apart from
  // `results`, which supplies the numbers in the tab and the heading.
  const listed = listedOrders(named, orders);
  const uploads = originalMusicUploads(named);
  const tabs: SVTab<LibraryTab>[] = [
    { key: "results", label: "النتائج", count: results.length },
    { key: "uploads", label: "تسجيلاتي", count: uploads.length },
    { key: "videos", label: "فيديوهاتي", count: lyricVideo.library.length },
  ];

  return (
    <>
      <View style={styles.heading}>
        <SVText type="title" role="heading" style={styles.title}>
          مكتبتي
        </SVText>
        <SVText type="label" color="textMuted">
          {results.length ? `${results.length} عملية` : "سجل الأغاني"}
        </SVText>
      </View>
      <SVTabs
        tabs={tabs}
        selected={tab}
        onSelect={(chosen) => {
          // The tools are rendered outside the tabs, so without this they would stay open over a
          // tab that doesn't show their track.
          setToolsPlace(null);
          setTab(chosen);
        }}
      />
      {tab === "uploads" && (error || !uploads.length) ? (
        <EmptyLibrary library={loadState} icon="cloud-upload-outline" title="تسجيلاتك المرفوعة تظهر هنا" />
      ) : null}
      {tab === "uploads" ? (
        <MusicStudioUploads
          uploads={uploads}
          media={media}
          disabled={disabled || !catalog?.supportsGeneratedSource}
          onOriginal={actions.onOriginal}
        />
      ) : null}
      {tab === "videos" ? <SavedVideos lyricVideo={lyricVideo} /> : null}
      {tab === "results" ? (
        <>
          {error || !listed.length ? (
            <EmptyLibrary
              library={loadState}
              icon="albums-outline"
              title="ستجد نتائجك هنا"
              description="اختر «إنشاء» لبدء أول مقطع."
            />
          ) : null}
          {listed.map((order) => {
            const { orderId } = order;
            const isNew = orderId === orders.focusedOrderId;
            // Reusing a track and opening its tools need a completed order whose media hasn't
            // expired. Otherwise the card gets no handler for them.
            const isThere = order.status === "completed" && !order.mediaExpired;
            // A new order is open while it is pending, whatever is expanded, so two cards can be
            // open at once. As soon as it is no longer pending, only `expandedOrder` counts: with
            // "a" expanded and "b" new, both are open until "b" is finished, then just "a".
            const isOpen = orderId === orders.expandedOrder || (isNew && order.status === "pending");
            // The key has to stay the order's id across reloads, because the card remembers from
            // its first render whether the order was pending. A track's key also serves as its
            // playback key, so the two must be built from the same arguments.
            return (
              <OrderCard
                key={orderId}
                order={order}
                isOpen={isOpen}
                onToggle={() => orders.onExpand(isOpen ? "" : orderId)}
                startedAt={isNew ? orders.focusedStartedAt : 0}
                // Only one check runs at a time. It updates all orders.
                checking={orders.checkingOrder !== ""}
                onCheck={() => orders.onCheck(order)}
              >
                {order.tracks.map((track, index) => (
                  <TrackCard
                    key={trackKey(orderId, track, index)}
                    orderId={orderId}
                    track={track}
                    title={track.title || `نتيجة ${index + 1}`}
                    playbackKey={trackKey(orderId, track, index)}
                    media={media}
                    disabled={disabled}
                    onUse={isThere && trackUse(track) ? () => actions.onUseTrack(order, track) : undefined}
                    onDownload={() => actions.onDownload(track, index, orderId)}
                    onTools={
                      isThere && hasTools(track, catalog)
                        ? () => setToolsPlace({ orderId, trackId: track.id })
                        : undefined
                    }
                  />
                ))}
              </OrderCard>
            );
          })}
        </>
      ) : null}
      <TrackTools
        place={toolsPlace}
        results={results}
        catalog={catalog}
        disabled={disabled}
        onCover={actions.onCover}
        onProcess={actions.onProcess}
        onClose={() => setToolsPlace(null)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  heading: { ...row, gap: SV_SPACE[3] },
  title: { flex: 1 },
});
