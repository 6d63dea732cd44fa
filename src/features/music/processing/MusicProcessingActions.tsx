/*
 * Shows a button for a new cover and one for each tool that both the server's catalog and the
 * track allow. It starts nothing itself: a press hands the order and the track to the caller.
 */
import { SVAiResultActionButton, SVAiResultActions } from "../../ai/shared/controls/SVAiResultActions";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import { processesOf, type MusicProcess } from "./trackProcesses";

interface MusicProcessingActionsProps {
  /**
   * Without a catalog no button is drawn, as it decides what is offered.
   */
  catalog: MusicCoverCatalog | null;
  /** The order that the track came from. */
  entry: MusicOrder;
  track: MusicTrack;
  /**
   * Applies to all the buttons at once.
   */
  disabled: boolean;
  onCover: (entry: MusicOrder, track: MusicTrack) => void;
  onProcess: (operation: MusicProcess, entry: MusicOrder, track: MusicTrack) => void;
}

/** The buttons of a finished track's tools. Draws nothing if there are none. */
export function MusicProcessingActions({
  catalog,
  entry,
  track,
  disabled,
  onCover,
  onProcess,
}: MusicProcessingActionsProps) {
  if (!catalog) return null;
  // Both the server and the track must allow a cover; a track that doesn't say counts as not
  // allowed.
  const canCover = catalog.supportsGeneratedSource && track.canCover === true;
  const processes = processesOf(catalog.processing, track);
  // Avoids drawing an empty button container.
  if (!canCover && !processes.length) return null;
  return (
    <SVAiResultActions>
      {canCover ? (
        <SVAiResultActionButton
          title="كوفر جديد"
          icon="repeat-outline"
          disabled={disabled}
          onPress={() => onCover(entry, track)}
        />
      ) : null}
      {processes.map(({ id, action, icon }) => (
        <SVAiResultActionButton
          key={id}
          title={action}
          icon={icon}
          disabled={disabled}
          onPress={() => onProcess(id, entry, track)}
        />
      ))}
    </SVAiResultActions>
  );
}
