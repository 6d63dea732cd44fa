/*
 * Offers the finished files of an earlier order as one button per track. It keeps no transfer
 * state: label, icon and press action are derived from `downloadStates`, and the owner starts or
 * cancels the download through the callbacks.
 */
import { SVButton, SVText } from "../../../ui";
import type { AiTransferState } from "../../ai/shared/playback/mediaTransfers";
import type { MusicTrack } from "../replies/musicTracks";
import type { MusicProcessingComposer } from "./openRequest";

export interface ReadyTracksProps {
  ready: NonNullable<MusicProcessingComposer["ready"]>;
  /** The keys are the order's id, a colon and the track's id. */
  downloadStates?: Readonly<Record<string, AiTransferState>>;
  onDownload: (track: MusicTrack, index: number, orderId: string) => void;
  onCancelDownload: (key: string) => void;
}

/** Files that were converted before. */
export function ReadyTracks({
  ready: { orderId, tracks },
  downloadStates = {},
  onDownload,
  onCancelDownload,
}: ReadyTracksProps) {
  return (
    <>
      <SVText color="success">الملف جاهز دون تكلفة جديدة</SVText>
      {tracks.map((track, index) => {
        // Order `o1` and track `t1` give `o1:t1`. This must match the keys of `downloadStates`, or
        // a running download would still be offered for saving.
        const key = `${orderId}:${track.id}`;
        // An entry in whatever phase turns the press into a cancellation; the spinner belongs to
        // `saving` alone.
        const transfer = downloadStates[key];
        return (
          <SVButton
            key={key}
            title={transfer ? "إلغاء التنزيل" : "حفظ WAV"}
            icon={transfer ? "close-circle-outline" : "download-outline"}
            loading={transfer?.phase === "saving"}
            onPress={() => (transfer ? onCancelDownload(key) : onDownload(track, index, orderId))}
          />
        );
      })}
    </>
  );
}
