import { createOwnedStore } from "../../../frame/ownedStore";
import { errorText } from "../../../lib/errors";
import { createLatestOnly } from "../../../lib/latestOnly";
import { pickDocument } from "../../../platform/pickers";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { formatBytes, formatPlaybackTime, sanitizeError } from "../replies/formats";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import { normalizeAsset } from "../replies/readReply";
import { inspectLocalAudio, releasePickerAudioCopy, stageAudioSource, type WorkingCopy } from "./audioFiles";
import { createMusicUploadReuse, type MusicUploadReceipt } from "./audioUpload";
import {
  adoptedUpload,
  generatedMusicSource,
  originalUploadSource,
  ownedTrackSource,
} from "./librarySources";
import type { LibrarySource, MusicSourceAudio, PhoneRecording } from "./musicSource";

/** The state and the callbacks of the screen at the time of a press. */
export interface SourceOptions {
  catalog: MusicCoverCatalog | null;
  /** An order is being placed, so the source can't change. */
  disabled: boolean;
  invalidateQuote: () => void;
  /** Another source was selected, or none. */
  onChange: (audio: MusicSourceAudio | null) => void;
  onNotice: (text: string) => void;
}

interface SourceState {
  audio: MusicSourceAudio | null;
  picking: boolean;
}

/** 95 MiB, even if the server allows more. */
const MAX_BYTES = 99_614_720;
const MAX_SECONDS = 480;
/** A measured length can be slightly longer than the real one. */
const MEASURING_SECONDS = 0.5;

/** The selected source recording and its upload. Both are dropped when the screen closes. */
export function createSourceSelection(scope: AccountScope) {
  const store = createOwnedStore<SourceState>({ audio: null, picking: false });
  const { snapshot, update } = store;
  const hasAccount = isPersistentAccountScope(scope);
  const changes = createLatestOnly();
  const uploads = createMusicUploadReuse();
  let copy: WorkingCopy | null = null;

  /** Replaces the previous source, and cancels one that is still being picked. */
  function install(audio: MusicSourceAudio | null, newCopy: WorkingCopy | null = null): void {
    changes.start();
    uploads.clear();
    const before = copy;
    copy = newCopy;
    update({ audio });
    void before?.release();
  }

  const isCopy = (audio: MusicSourceAudio): audio is PhoneRecording =>
    audio.kind === undefined && audio.uri === copy?.audio.uri;

  function choose(
    audio: LibrarySource | null,
    { disabled, invalidateQuote, onChange }: SourceOptions,
  ): boolean {
    if (disabled || !hasAccount || !audio) return false;
    install(audio);
    invalidateQuote();
    onChange(audio);
    return true;
  }

  async function pickAudio(options: SourceOptions): Promise<void> {
    const { catalog, disabled, invalidateQuote, onChange, onNotice } = options;
    if (disabled || snapshot().picking) return;
    if (!hasAccount) {
      onNotice("تعذر تحديد هوية الحساب. حدّث بيانات الحساب ثم اختر الملف مجددًا.");
      return;
    }
    const isStillHere = store.capture();
    const isNewest = changes.start();
    const isCurrent = () => isStillHere() && isNewest();
    update({ picking: true });
    try {
      const recording = await pickRecording(catalog, isCurrent);
      if (!recording) return;
      install(recording.audio, recording.copy);
      invalidateQuote();
      onChange(recording.audio);
    } catch (error) {
      if (!isCurrent()) return;
      // Called first, because it clears the notice.
      invalidateQuote();
      onNotice(sanitizeError(errorText(error, ""), "تعذر فتح الملف الصوتي. اختره مجددًا."));
    } finally {
      update({ picking: false });
    }
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      return () => {
        close();
        install(null);
      };
    },
    pickAudio,
    clearAudio({ invalidateQuote, onChange }: Pick<SourceOptions, "invalidateQuote" | "onChange">): void {
      install(null);
      invalidateQuote();
      onChange(null);
    },

    /** Selects a finished track for a new cover. */
    selectGenerated: (order: MusicOrder, track: MusicTrack, options: SourceOptions): boolean =>
      choose(options.catalog?.supportsGeneratedSource ? generatedMusicSource(order, track) : null, options),
    /** Selects a finished track for any operation that it allows. */
    selectOwnedTrack: (order: MusicOrder, track: MusicTrack, options: SourceOptions): boolean =>
      choose(ownedTrackSource(order, track), options),
    /** Selects the recording that was uploaded for an earlier order. */
    selectOriginalUpload: (order: MusicOrder, options: SourceOptions): boolean =>
      choose(options.catalog?.supportsGeneratedSource ? originalUploadSource(order) : null, options),

    readUpload: (audio: MusicSourceAudio): MusicUploadReceipt | null =>
      isCopy(audio) ? uploads.read(scope, audio) : null,
    rememberUpload(audio: MusicSourceAudio, receipt: MusicUploadReceipt): void {
      if (isCopy(audio)) uploads.remember(scope, audio, receipt);
    },
    discardUpload: uploads.clear,
    /** The server has the recording now, so the next order uses that copy instead of uploading it again. */
    adoptUploadedSource(
      audio: MusicSourceAudio,
      sourceOrderId: string,
      { invalidateQuote }: Pick<SourceOptions, "invalidateQuote">,
    ): boolean {
      if (!sourceOrderId || !isCopy(audio)) return false;
      install(adoptedUpload(audio, sourceOrderId, uploads.read(scope, audio)?.upload.id));
      invalidateQuote();
      return true;
    },
  };
}

/** Returns a file of the phone that the server accepts, or null if the user picked none or has changed the source. */
async function pickRecording(
  catalog: MusicCoverCatalog | null,
  isCurrent: () => boolean,
): Promise<{ audio: PhoneRecording; copy: WorkingCopy } | null> {
  const file = await pickDocument({ types: ["audio/*"] });
  if (!file) return null;
  let copy: WorkingCopy | null = null;
  try {
    if (!isCurrent()) return null;
    const picked = normalizeAsset(file);
    if (!picked) throw new Error("تعذر قراءة الملف المحدد.");
    const maxBytes = Math.min(catalog?.maxFileBytes || MAX_BYTES, MAX_BYTES);
    if (picked.fileSize > maxBytes) {
      throw new Error(`حجم الملف يتجاوز الحد المسموح (${formatBytes(maxBytes)}).`);
    }
    const types = catalog?.acceptedMimeTypes ?? [];
    if (types.length && !types.includes(picked.mimeType)) {
      throw new Error("صيغة الملف غير مدعومة لهذه الخدمة.");
    }
    copy = await stageAudioSource(picked, maxBytes);
    const duration = await inspectLocalAudio(copy.audio.uri);
    const maxSeconds = catalog?.maxDurationSeconds || MAX_SECONDS;
    if (duration > maxSeconds + MEASURING_SECONDS) {
      throw new Error(`مدة الملف تتجاوز الحد المسموح (${formatPlaybackTime(maxSeconds)}).`);
    }
    if (!isCurrent()) return null;
    const kept = copy;
    copy = null;
    return { audio: { ...kept.audio, duration }, copy: kept };
  } finally {
    await copy?.release();
    await releasePickerAudioCopy(file);
  }
}
