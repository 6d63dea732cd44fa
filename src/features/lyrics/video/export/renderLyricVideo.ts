/*
 * Turns the renderer's start call and its events into one promise for one job. The listener is
 * attached before the job starts, and events are held back until the job's id is known; after
 * that, only events with this id report progress or settle the promise. An abort rejects it
 * without waiting for the renderer, and both listeners are removed once it settles.
 */
import {
  cancelLyricVideoAsync,
  observeLyricVideo,
  startLyricVideoAsync,
  type LyricVideoEvent,
  type LyricVideoRenderRequest,
} from "../renderer";

interface Following {
  /** If it aborts, the rendering ends with an error. */
  signal: AbortSignal;
  onJob: (jobId: string) => void;
  /** 0 to 1. */
  onProgress: (progress: number) => void;
}

/** Runs one job of the renderer. Resolves to its last event, which contains the finished video. */
export function renderLyricVideo(
  request: LyricVideoRenderRequest,
  { signal, onJob, onProgress }: Following,
): Promise<LyricVideoEvent> {
  let stopListening = () => {};
  const rendering = new Promise<LyricVideoEvent>((resolve, reject) => {
    const endCancelled = () => reject(new Error("تم إلغاء التصدير."));
    /** Events that arrived before the job's id was known. */
    const early: LyricVideoEvent[] = [];
    let jobId = "";

    function handleEvent(event: LyricVideoEvent): void {
      if (!jobId) early.push(event);
      else if (event.jobId !== jobId) return;
      else if (event.state === "exporting") onProgress(event.progress / 100);
      else if (event.state === "completed") resolve(event);
      else if (event.state === "failed") reject(new Error(event.error || "تعذر ترميز الفيديو."));
      else if (event.state === "cancelled") endCancelled();
    }

    async function start(): Promise<void> {
      const started = await startLyricVideoAsync(request);
      // The caller learns the id only through onJob, so a job whose start outlasts an abort has to
      // be cancelled here.
      if (signal.aborted) {
        await cancelLyricVideoAsync(started.jobId);
        return;
      }
      jobId = started.jobId;
      onJob(jobId);
      onProgress(0);
      // Without this replay, a job that ended before its start call resolved would leave the
      // promise pending.
      early.forEach(handleEvent);
    }

    const subscription = observeLyricVideo(handleEvent);
    signal.addEventListener("abort", endCancelled);
    stopListening = () => {
      subscription.remove();
      signal.removeEventListener("abort", endCancelled);
    };
    start().catch(reject);
  });
  return rendering.finally(stopListening);
}
