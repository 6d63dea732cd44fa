/*
 * Shows the tools of one track in a sheet and starts the chosen one after the sheet has had time
 * to close. The parent owns which track is open through `place`; the component itself remembers
 * the last place and the pending choice. A choice first closes the sheet, then waits for a timer,
 * and only then looks up the order and track again and calls `onCover` or `onProcess`.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVIconButton, SVSafeModal, SVText } from "../../../ui";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { processesOf, type MusicProcess } from "../processing/trackProcesses";
import { MusicProcessingActions } from "../processing/MusicProcessingActions";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";

/**
 * Holds ids instead of objects, so that each lookup finds the current order and track in
 * `results`.
 */
export interface TrackPlace {
  orderId: string;
  trackId: string;
}

interface TrackToolsProps {
  /** The track whose tools are open, or null. */
  place: TrackPlace | null;
  results: readonly MusicOrder[];
  catalog: MusicCoverCatalog | null;
  disabled: boolean;
  onCover: (order: MusicOrder, track: MusicTrack) => void;
  onProcess: (operation: MusicProcess, order: MusicOrder, track: MusicTrack) => void;
  onClose: () => void;
}

/**
 * Without a catalog there are no tools. `canCover` must be exactly true, so a track that leaves it
 * undefined doesn't count as a possible source.
 */
export const hasTools = (track: MusicTrack, catalog: MusicCoverCatalog | null): boolean =>
  catalog !== null &&
  ((catalog.supportsGeneratedSource && track.canCover === true) ||
    processesOf(catalog.processing, track).length > 0);

/** The sheet must be closed before another one can open. */
const SHEET_CLOSES_MS = 320;

/** The tools for a track. The sheet closes if the track is no longer listed. */
export function TrackTools({
  place,
  results,
  catalog,
  disabled,
  onCover,
  onProcess,
  onClose,
}: TrackToolsProps) {
  const [chosen, setChosen] = useState<{ place: TrackPlace; tool: MusicProcess | "new_cover" } | null>(null);

  // An effect event sees the latest `results` and callbacks when the timer fires, without
  // restarting the timer whenever they change. The choice is cleared first, so it is dropped even
  // if the track has gone from the list meanwhile.
  const begin = useEffectEvent(() => {
    const found = chosen && find(results, chosen.place);
    setChosen(null);
    if (!found) return;
    if (chosen.tool === "new_cover") onCover(found.order, found.track);
    else onProcess(chosen.tool, found.order, found.track);
  });
  // Unmounting or another choice within the 320 ms clears the timer, so the earlier choice never
  // begins.
  useEffect(() => {
    if (!chosen) return undefined;
    const timer = setTimeout(() => begin(), SHEET_CLOSES_MS);
    return () => clearTimeout(timer);
  }, [chosen]);

  // The sheet still shows its track while it slides away.
  const [lastPlace, setLastPlace] = useState(place);
  // Setting state while rendering is fine here because the condition is false on the next pass. A
  // null `place` is ignored, which keeps the old track for the closing sheet.
  if (place && place !== lastPlace) setLastPlace(place);
  const shown = lastPlace && find(results, lastPlace);
  // `place` is the value of this render, so it survives `onClose`. A press while the sheet slides
  // away finds null and starts nothing.
  const choose = (tool: MusicProcess | "new_cover") => {
    onClose();
    if (place) setChosen({ place, tool });
  };
  const title = shown?.track.title ?? "";
  return (
    <SVSafeModal
      label={`إجراءات ${title}`}
      visible={place !== null && shown !== null}
      onRequestClose={onClose}
      maxHeight="75%"
    >
      <View style={styles.sheet}>
        <View style={styles.heading}>
          <SVText type="section" role="heading" numberOfLines={2} style={styles.title}>
            {title}
          </SVText>
          <SVIconButton icon="close" label="إغلاق الأدوات" onPress={onClose} />
        </View>
        {shown ? (
          <MusicProcessingActions
            catalog={catalog}
            entry={shown.order}
            track={shown.track}
            disabled={disabled}
            onCover={() => choose("new_cover")}
            onProcess={choose}
          />
        ) : null}
        <SVButton title="إغلاق" variant="ghost" onPress={onClose} />
      </View>
    </SVSafeModal>
  );
}

/**
 * Returns null unless both the order and its track are found.
 */
function find(results: readonly MusicOrder[], { orderId, trackId }: TrackPlace) {
  const order = results.find((result) => result.orderId === orderId);
  const track = order?.tracks.find(({ id }) => id === trackId);
  return order && track ? { order, track } : null;
}

const styles = StyleSheet.create({
  sheet: { gap: SV_SPACE[4], padding: SV_SPACE[4] },
  heading: { ...row, gap: SV_SPACE[3] },
  title: { flex: 1 },
});
