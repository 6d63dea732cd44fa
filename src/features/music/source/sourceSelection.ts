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

/** What the screen tells the source at the moment of a press. */
export interface SourceOptions {
  catalog: MusicCoverCatalog | null;
  /** An order is being created, which needs the source as it is. */
  disabled: boolean;
  invalidateQuote: () => void;
  onNotice: (text: string) => void;
}

interface SourceState {
  audio: MusicSourceAudio | null;
  picking: boolean;
}

/** 95 MiB, whatever the server allows. */
const MOST_BYTES = 99_614_720;
const MOST_SECONDS = 480;
/** A measured length may lie a little above the real one. */
const MEASURING_SECONDS = 0.5;

/** The recording that the account works on, and its upload. Both end with the screen. */
export function createSourceSelection(scope: AccountScope) {
  const store = createOwnedStore<SourceState>({ audio: null, picking: false });
  const { snapshot, update } = store;
  const hasAccount = isPersistentAccountScope(scope);
  const changes = createLatestOnly();
  const uploads = createMusicUploadReuse();
  let copy: WorkingCopy | null = null;

  /** Whatever was picked before, or is still being picked, gives way. */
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

  function choose(audio: LibrarySource | null, { disabled, invalidateQuote }: SourceOptions): boolean {
    if (disabled || !hasAccount || !audio) return false;
    install(audio);
    invalidateQuote();
    return true;
  }

  async function pickAudio({ catalog, disabled, invalidateQuote, onNotice }: SourceOptions): Promise<void> {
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
    } catch (error) {
      if (!isCurrent()) return;
      // First, as it clears the notice.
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
    clearAudio({ invalidateQuote }: Pick<SourceOptions, "invalidateQuote">): void {
      install(null);
      invalidateQuote();
    },

    /** A finished track for a new cover. */
    selectGenerated: (order: MusicOrder, track: MusicTrack, options: SourceOptions): boolean =>
      choose(options.catalog?.supportsGeneratedSource ? generatedMusicSource(order, track) : null, options),
    /** A finished track for whatever it allows. */
    selectOwnedTrack: (order: MusicOrder, track: MusicTrack, options: SourceOptions): boolean =>
      choose(ownedTrackSource(order, track), options),
    /** The recording that was uploaded for an earlier order. */
    selectOriginalUpload: (order: MusicOrder, options: SourceOptions): boolean =>
      choose(options.catalog?.supportsGeneratedSource ? originalUploadSource(order) : null, options),

    readUpload: (audio: MusicSourceAudio): MusicUploadReceipt | null =>
      isCopy(audio) ? uploads.read(scope, audio) : null,
    rememberUpload(audio: MusicSourceAudio, receipt: MusicUploadReceipt): void {
      if (isCopy(audio)) uploads.remember(scope, audio, receipt);
    },
    discardUpload: uploads.clear,
    /** The server has the recording now: the next order names it there instead of sending it again. */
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

/** A file from the phone that the server would take; null when the person chose none or something else meanwhile. */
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
    const mostBytes = Math.min(catalog?.maxFileBytes || MOST_BYTES, MOST_BYTES);
    if (picked.fileSize > mostBytes) {
      throw new Error(`حجم الملف يتجاوز الحد المسموح (${formatBytes(mostBytes)}).`);
    }
    const types = catalog?.acceptedMimeTypes ?? [];
    if (types.length && !types.includes(picked.mimeType)) {
      throw new Error("صيغة الملف غير مدعومة لهذه الخدمة.");
    }
    copy = await stageAudioSource(picked, mostBytes);
    const duration = await inspectLocalAudio(copy.audio.uri);
    const mostSeconds = catalog?.maxDurationSeconds || MOST_SECONDS;
    if (duration > mostSeconds + MEASURING_SECONDS) {
      throw new Error(`مدة الملف تتجاوز الحد المسموح (${formatPlaybackTime(mostSeconds)}).`);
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
