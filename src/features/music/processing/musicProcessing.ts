import { createOwnedFile } from "../../../files/ownedFile";
import { deleteFileQuietly } from "../../../files/workingFiles";
import { createOwnedStore } from "../../../frame/ownedStore";
import { errorText } from "../../../lib/errors";
import { createLatestOnly } from "../../../lib/latestOnly";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { validateLyricVideoOptions } from "../../lyrics/video";
import { takeUnsentOrder } from "../orders/unsentOrder";
import { sanitizeError } from "../replies/formats";
import type { MusicSourceAudio } from "../source/musicSource";
import { fetchEditContext, withEditContext } from "./editContext";
import {
  processingRequest,
  requestForRecording,
  requestForTrack,
  trackOf,
  type MusicProcessingComposer,
  type ProcessedOrder,
  type ProcessedTrack,
} from "./openRequest";
import {
  askPrice,
  confirmOrder,
  reuseTiming,
  type ProcessingOptions,
  type RunningProcess,
} from "./placeTrackProcess";
import { processesOf, type MusicProcess } from "./trackProcesses";

interface ProcessingState {
  composer: MusicProcessingComposer | null;
  busy: boolean;
  /** An order is being sent, so the request can't be closed until its outcome is known. */
  isOrdering: boolean;
}

/** The tools for finished tracks and recordings. One request is open at a time, from its price to its order. */
export function createMusicProcessing(scope: AccountScope) {
  const store = createOwnedStore<ProcessingState>({ composer: null, busy: false, isOrdering: false });
  const { snapshot, update } = store;
  const openings = createLatestOnly();
  const presses = createLatestOnly();
  /** The picture of a lyric video, until the export takes it over. */
  const picture = createOwnedFile();
  /** The orders that have paid for the timing of a track's words, by track. The server's list may not have them yet. */
  const timings = new Map<string, string>();

  const canOpen = () => !snapshot().busy && isPersistentAccountScope(scope);

  function show(composer: MusicProcessingComposer | null): () => boolean {
    picture.drop();
    update({ composer });
    return openings.start();
  }

  const amend = (patch: Partial<MusicProcessingComposer>) => {
    const { composer } = snapshot();
    if (composer) update({ composer: { ...composer, ...patch } });
  };

  async function loadEditContext(orderId: string, isSameRequest: () => boolean): Promise<void> {
    const context = await fetchEditContext(orderId);
    const { composer } = snapshot();
    if (composer && isSameRequest()) update({ composer: withEditContext(composer, context) });
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      return () => {
        close();
        show(null);
      };
    },

    /** Does nothing if the server or the track doesn't allow the operation. */
    openTrack(
      operation: MusicProcess,
      entry: ProcessedOrder,
      track: ProcessedTrack,
      { catalog, history }: ProcessingOptions,
    ): void {
      const isThere = entry.status === "completed" && !entry.mediaExpired;
      if (!canOpen() || !catalog || !isThere) return;
      if (!processesOf(catalog.processing, track).some(({ id }) => id === operation)) return;
      const request = requestForTrack(operation, entry, track, catalog.processing, history);
      const timing = operation === "lyrics_timing" && timings.get(trackOf(request));
      const isSameRequest = show(timing ? { ...request, reusableTimingOrderId: timing } : request);
      // "replace" edits the song's lyrics, and a lyric video shows them in its preview.
      const needsLyrics = operation === "replace" || operation === "lyrics_timing";
      if (needsLyrics) void loadEditContext(entry.orderId, isSameRequest);
    },

    /** Opens the separation of a recording of the phone. Returns false if that isn't possible. */
    openUploaded(audio: MusicSourceAudio | null, { catalog }: ProcessingOptions): boolean {
      if (!canOpen() || !catalog || !audio || audio.kind === "generated") return false;
      const { separationModes, uploadSeparation } = catalog.processing;
      const hasContent = audio.uri !== "" && Number.isFinite(audio.fileSize) && audio.fileSize > 0;
      if (!separationModes.length || !uploadSeparation || !hasContent) return false;
      show(requestForRecording(audio, catalog.processing));
      return true;
    },

    change(patch: Partial<MusicProcessingComposer>): void {
      const { composer, busy } = snapshot();
      if (busy || !composer) {
        // The picture was picked for a request that was closed meanwhile.
        if (patch.imageUri) void deleteFileQuietly(patch.imageUri);
        return;
      }
      if (patch.imageUri !== undefined) picture.hold(patch.imageUri);
      const isSameOrder = requestText({ ...composer, ...patch }) === requestText(composer);
      amend({ ...patch, error: "", ...(!isSameOrder && { quote: null }) });
    },

    /** Also cancels a running price request or upload. The order isn't sent then. */
    close(): void {
      if (snapshot().isOrdering) return;
      presses.start();
      // A user who cancels an upload knows that its order wasn't sent.
      if (snapshot().busy) void takeUnsentOrder(scope);
      update({ busy: false });
      show(null);
    },

    /** The main button: shows the price, orders at that price, or makes the video whose timing is paid for. */
    async execute(options: ProcessingOptions): Promise<void> {
      const { composer: opened, busy } = snapshot();
      if (!opened || opened.ready || busy) return;
      const confirmed = opened.quote?.paymentMethod === options.paymentMethod ? opened.quote : null;
      const isOpen = store.capture();
      const isNewest = presses.start();
      const isHere = () => isOpen() && isNewest();
      const running: RunningProcess = {
        scope,
        opened,
        options,
        isHere,
        amend,
        onSending: () => update({ isOrdering: true }),
        finish: () => show(null),
        keepTiming: (track, orderId) => timings.set(track, orderId),
        handOverPicture: picture.handOver,
      };
      update({ busy: true, composer: { ...opened, error: "" } });
      try {
        const problem = opened.operation === "lyrics_timing" ? validateLyricVideoOptions(opened) : "";
        if (problem) throw new Error(problem);
        if (opened.reusableTimingOrderId) await reuseTiming(running);
        else if (confirmed) await confirmOrder(running, confirmed);
        else await askPrice(running);
      } catch (error) {
        const message = sanitizeError(
          errorText(error, ""),
          "تعذر إتمام الطلب. راجع سجل الموسيقى قبل إنشاء طلب جديد.",
        );
        if (isHere()) amend({ quote: null, error: message });
      } finally {
        if (isNewest()) update({ busy: false, isOrdering: false });
      }
    },
  };
}

/** A price is only valid while this text is unchanged. */
const requestText = (composer: MusicProcessingComposer) => JSON.stringify(processingRequest(composer));
