/*
 * Connects the source selection of one account scope to a component. The hook reads the selected
 * source and the picking state from the store, and passes the current render's catalog, `disabled`
 * flag and callbacks along with each selecting call, so the selection itself keeps none of them.
 */
import { useOwnedStore } from "../../../frame/ownedStore";
import type { AccountScope } from "../../../services/session/accountScope";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import type { MusicSourceAudio } from "./musicSource";
import { createSourceSelection, type SourceOptions } from "./sourceSelection";

export type MusicSource = ReturnType<typeof useAiMusicSource>;

/** The source recording: a file of the phone, a finished track, or an earlier upload. */
export function useAiMusicSource({ scope, ...options }: SourceOptions & { scope: AccountScope }) {
  const [{ audio, picking }, source] = useOwnedStore(scope, () => createSourceSelection(scope));
  return {
    audio,
    picking,
    pickAudio: () => source.pickAudio(options),
    clearAudio: () => source.clearAudio(options),
    // These return true if the source was accepted.
    selectGenerated: (order: MusicOrder, track: MusicTrack) => source.selectGenerated(order, track, options),
    selectOwnedTrack: (order: MusicOrder, track: MusicTrack) =>
      source.selectOwnedTrack(order, track, options),
    selectOriginalUpload: (order: MusicOrder) => source.selectOriginalUpload(order, options),
    readUpload: source.readUpload,
    rememberUpload: source.rememberUpload,
    discardUpload: source.discardUpload,
    // Needs just `invalidateQuote` from the options. `onChange` isn't called, because the
    // recording stays the same and only the place it is read from changes.
    adoptUploadedSource: (recording: MusicSourceAudio, sourceOrderId: string) =>
      source.adoptUploadedSource(recording, sourceOrderId, options),
  };
}
