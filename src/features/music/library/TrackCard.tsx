/*
 * Draws one finished track: its title, its length or format, a player and a row of action buttons.
 * The card holds no state of its own. The playback key links it to the shared `media` object, from
 * which the player works and the save button reads the progress of its download. Use and tools
 * buttons appear only if their callbacks are passed.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVIconButton, SVText } from "../../../ui";
import { formatMediaTransferProgress } from "../../ai/shared/controls/formatMediaTransferProgress";
import { SVAiResultActionButton } from "../../ai/shared/controls/SVAiResultActions";
import type { AiTransferState } from "../../ai/shared/playback/mediaTransfers";
import { trackSource } from "../playback/linkRenewal";
import type { MusicTrackMedia } from "../playback/useAiMusicTrackMedia";
import { formatPlaybackTime } from "../replies/formats";
import type { MusicTrack } from "../replies/musicTracks";
import { MusicResultPlayer } from "./MusicResultPlayer";

interface TrackCardProps {
  orderId: string;
  track: MusicTrack;
  title: string;
  /** See `trackKey`. */
  playbackKey: string;
  /**
   * Shared by the player and the save button, which both look up this track by `playbackKey`.
   */
  media: MusicTrackMedia;
  /** The studio can't change its source now. */
  disabled: boolean;
  /** Absent if the track can't be used as a source. */
  onUse?: () => void;
  /**
   * Runs only while no transfer is recorded for the key. Otherwise the same button cancels the
   * transfer.
   */
  onDownload: () => void;
  /** Absent if there are no tools for the track. */
  onTools?: () => void;
}

/** A finished track, with buttons to play, save and process it. */
export function TrackCard({
  orderId,
  track,
  title,
  playbackKey,
  media,
  disabled,
  onUse,
  onDownload,
  onTools,
}: TrackCardProps) {
  // Undefined if nothing is recorded under this key. This one value decides the save button's
  // title, icon, action and whether it can be pressed.
  const transfer = media.downloadStates[playbackKey];
  // The player is keyed by the track's URL, so a new URL mounts a new player instead of updating
  // the old one. A duration of 0 or none shows the format in capitals.
  return (
    <View style={styles.track}>
      <View style={styles.heading}>
        <SVText style={styles.title}>{title}</SVText>
        <SVText type="label" color="textMuted" align="left" ltr>
          {track.duration ? formatPlaybackTime(track.duration) : track.format?.toUpperCase()}
        </SVText>
      </View>
      <MusicResultPlayer
        key={track.url}
        media={media}
        playbackKey={playbackKey}
        source={trackSource(orderId, track)}
      />
      <View style={styles.actions}>
        {onUse ? (
          <SVAiResultActionButton
            title="استخدام"
            icon="return-up-back-outline"
            disabled={disabled}
            onPress={onUse}
            style={styles.action}
          />
        ) : null}
        <SVAiResultActionButton
          title={saveTitle(transfer)}
          icon={transfer ? "close-circle-outline" : "download-outline"}
          disabled={transfer?.phase === "saving"}
          onPress={transfer ? () => media.cancelDownload(playbackKey) : onDownload}
          style={styles.action}
        />
        {onTools ? (
          <SVIconButton
            icon="ellipsis-horizontal"
            label={`إجراءات ${title}`}
            onPress={onTools}
            style={styles.tools}
          />
        ) : null}
      </View>
    </View>
  );
}

/**
 * The order matters: "saving" and "queued" have fixed texts, and what is left shows its progress
 * after the word for cancelling. During "saving" the button is disabled, so that text offers no
 * cancelling.
 */
function saveTitle(transfer: AiTransferState | undefined): string {
  if (!transfer) return "حفظ";
  if (transfer.phase === "saving") return "جارٍ الحفظ";
  if (transfer.phase === "queued") return "تجهيز الحفظ…";
  return `إلغاء · ${formatMediaTransferProgress(transfer)}`;
}

const styles = StyleSheet.create({
  track: { gap: SV_SPACE[2] },
  heading: { ...row, gap: SV_SPACE[2] },
  title: { flex: 1, fontWeight: "800" },
  actions: { ...row, gap: SV_SPACE[2] },
  action: { flex: 1, minHeight: 44 },
  tools: { width: 44, height: 44 },
});
