/*
 * Runs saves and shares of results, at most one at a time per key. `run` registers an abort
 * controller and a visible state under the key, then gets the file and hands it to the phone's
 * save or share. Meanwhile callbacks move the state from "downloading" through "queued" to
 * "saving" or "sharing". The controller and the state belong together: they are added at the start
 * and removed at the end, on cancelling or on closing.
 */
import { leaveTransfer } from "../../../../files/fileTransfers";
import type { MediaLink } from "../../../../files/mediaDownload";
import { withMediaFile } from "../../../../files/mediaFile";
import {
  saveMediaToPhone,
  shareMediaFile,
  type MediaSaveResult,
  type MediaShareResult,
} from "../../../../files/mediaSaveShare";
import { mediaExtension, safeMediaName } from "../../../../files/mediaTypes";
import { publicMediaError } from "../../../../files/publicMediaError";
import { createOwnedStore } from "../../../../frame/ownedStore";
import { showAlert } from "../../../../platform/alert";

/**
 * Exists only while the transfer runs. The outcome is in the result of `run`, not here.
 */
export interface AiTransferState {
  /** "queued" while another save or share dialog is open. */
  phase: "downloading" | "queued" | "saving" | "sharing";
  /** 0 to 1; null while the size is unknown. */
  progress: number | null;
  bytesWritten: number;
  totalBytes: number | null;
  action: "save" | "share";
}

export interface AiTransferRequest {
  /** Identifies the result. One transfer runs at a time per result. */
  key: string;
  /**
   * Either this or `localUri` must be given, otherwise `run` does nothing.
   */
  url?: MediaLink;
  localUri?: string;
  /**
   * Its extension tells which type of file to expect. A save also uses it for the name on the
   * phone.
   */
  fileName: string;
  action?: AiTransferState["action"];
}

export interface AiTransferOptions {
  /** The folder of the temporary download. */
  category?: string;
  /** For a file whose name has no extension. */
  extension?: string;
}

/**
 * A failure is a value, not a rejection, so a caller of `run` can tell it from undefined, which
 * means that nothing was started.
 */
type TransferResult = MediaSaveResult | MediaShareResult | { saved: false; error: true };
type States = Readonly<Record<string, AiTransferState>>;

/** Saves results to the phone, shares them and reports the progress. */
export function createMediaTransfers({ category, extension = "mp3" }: AiTransferOptions = {}) {
  const store = createOwnedStore<{ states: States }>({ states: {} });
  const running = new Map<string, AbortController>();

  function show(key: string, change: Partial<AiTransferState>): void {
    const { states } = store.snapshot();
    const state = states[key];
    // A change for a key without a state is dropped. Otherwise progress that arrives after a
    // cancel would bring the entry back.
    if (state) store.update({ states: { ...states, [key]: { ...state, ...change } } });
  }

  function forget(key: string): void {
    running.delete(key);
    const { [key]: _ended, ...states } = store.snapshot().states;
    store.update({ states });
  }

  /** Returns undefined if there is nothing to transfer or the same result is being transferred. */
  async function run(request: AiTransferRequest): Promise<TransferResult | undefined> {
    const { key, url, localUri, action = "save" } = request;
    // Nothing is awaited between this check and `running.set`, so two quick presses can't both
    // start.
    if (!key || !(url || localUri) || running.has(key)) return undefined;
    // Captured before the first wait, so that it refers to the owner who started the transfer.
    const isStillHere = store.capture();
    const controller = new AbortController();
    running.set(key, controller);
    const begun: AiTransferState = {
      phase: "downloading",
      progress: null,
      bytesWritten: 0,
      totalBytes: null,
      action,
    };
    store.update({ states: { ...store.snapshot().states, [key]: begun } });

    // No alert appears for a transfer that was cancelled or whose owner has gone.
    const mayShowAlert = () => !controller.signal.aborted && isStillHere();
    try {
      const result = await transfer(request, controller.signal);
      if ("saved" in result && result.saved && mayShowAlert()) showAlert("تم الحفظ", result.message);
      return result;
    } catch (error) {
      if (mayShowAlert())
        showAlert(action === "save" ? "تعذر الحفظ" : "تعذر المشاركة", publicMediaError(error));
      return { saved: false, error: true };
    } finally {
      // After a cancel, a new run may already hold this key. The old run ends later and must not
      // remove the new one's entry.
      if (running.get(key) === controller) forget(key);
    }
  }

  async function transfer(
    { key, url, localUri, fileName, action }: AiTransferRequest,
    signal: AbortSignal,
  ): Promise<MediaSaveResult | MediaShareResult> {
    const expected = mediaExtension(fileName, extension);
    const onProgress = (
      progress: number | null,
      sizes: Pick<AiTransferState, "bytesWritten" | "totalBytes">,
    ) => show(key, { progress, ...sizes });
    const options = { category, extension: expected, signal, onProgress };
    return withMediaFile({ url, localUri }, options, async (file) => {
      // The file is complete, but another dialog may still be open. The phase changes again only
      // when `onSharing` or `onSaving` reports that this one's turn has come.
      show(key, { phase: "queued", progress: 1 });
      return action === "share"
        ? shareMediaFile(file.uri, file.mimeType, {
            signal,
            onSharing: () => show(key, { phase: "sharing" }),
          })
        : saveMediaToPhone(file.uri, safeMediaName(fileName, file.extension), {
            signal,
            onSaving: () => show(key, { phase: "saving" }),
          });
    });
  }

  /** A transfer that the system's dialog has taken over continues. */
  function cancel(key: string): void {
    const phase = store.snapshot().states[key]?.phase;
    // Also returns here if the key has no transfer, as the phase is then undefined.
    if (phase !== "downloading" && phase !== "queued") return;
    // Abort comes first, because `forget` drops the controller from the map. Forgetting at once
    // lets the same result be started again without waiting for the old run to end.
    running.get(key)?.abort();
    forget(key);
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    run,
    cancel,
    open() {
      const close = store.open();
      return () => {
        close();
        for (const controller of running.values()) leaveTransfer(controller);
        // With the map empty, runs that end later find no controller of their own and leave the
        // store alone.
        running.clear();
        store.update({ states: {} });
      };
    },
  };
}
