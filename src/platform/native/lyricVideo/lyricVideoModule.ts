import { errorText } from "../../../lib/errors";
import { cacheFolder, deleteFile, fileInfo, makeFolder } from "../../files";
import { keepAwake } from "../../keepAwake";
import type { LyricWord, LyricLook } from "./renderer";
import { runWithRetries, StalledWork, type Attempt } from "./runWithRetries";

export interface StyleRequest extends LyricLook {
  imageUri: string;
  /** Some words in the song's language; without them the preview has words of its own. */
  sampleText?: string;
}

export interface VideoRequest extends LyricLook {
  imageUri: string;
  audioUri: string;
  words: readonly LyricWord[];
}

export interface PictureInfo {
  canEncode: boolean;
  /** The size of the video in pixels. */
  width: number;
  height: number;
}

/** Draws the videos. All files are given by their addresses. Those to write don't exist yet. */
export interface VideoStudio {
  probe(imageUri: string, attempt: Attempt): Promise<PictureInfo>;
  drawStyle(
    request: StyleRequest,
    layers: { backgroundUri: string; wordsUri: string },
    attempt: Attempt,
  ): Promise<void>;
  makeVideo(
    request: VideoRequest,
    videoUri: string,
    attempt: Attempt & { onProgress: (fraction: number) => void },
  ): Promise<void>;
}

export const NO_SPACE =
  "تعذر حفظ الفيديو على الهاتف. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها ثم أعد المحاولة.";

/** Among the app's temporary files, which are cleared out after some days. */
const FOLDER = `${cacheFolder}sarvo-temp/lyric-video/`;

const PROBE = { attempts: 1, silenceS: 20 };
const PREVIEW = { attempts: 2, silenceS: 15 };
const VIDEO = { attempts: 3, silenceS: 30 };

const ignore = () => undefined;

/** The renderer of lyric videos. Several previews can run at a time, and videos report their progress by events. */
export function createLyricVideoModule(studio: VideoStudio) {
  const listeners = new Set<(event: unknown) => void>();
  const jobs = new Map<string, AbortController>();
  const report = (event: object) => [...listeners].forEach((listener) => listener(event));
  let files = 0;

  async function newFile(extension: string): Promise<string> {
    await makeFolder(FOLDER);
    files += 1;
    return `${FOLDER}${Date.now().toString(36)}-${files}.${extension}`;
  }

  async function makeVideo(jobId: string, request: VideoRequest, signal: AbortSignal): Promise<object> {
    const letSleep = keepAwake(jobId);
    let uri = "";
    let lastProgress = 0;
    const onProgress = (fraction: number) => {
      const progress = Math.floor(fraction * 100);
      // A video that has to start again reports nothing until it has got further than before.
      if (progress <= lastProgress || signal.aborted) return;
      lastProgress = progress;
      report({ jobId, state: "exporting", progress });
    };
    try {
      uri = await newFile("mp4").catch(() => {
        throw new Error(NO_SPACE);
      });
      await runWithRetries((attempt) => studio.makeVideo(request, uri, { ...attempt, onProgress }), {
        ...VIDEO,
        signal,
      });
      const { size } = await fileInfo(uri);
      if (signal.aborted) throw new Error("Cancelled at its end");
      return { state: "completed", uri, bytes: size };
    } catch (error) {
      if (uri) await deleteFile(uri).catch(ignore);
      return signal.aborted ? { state: "cancelled" } : { state: "failed", error: errorText(error, "") };
    } finally {
      letSleep();
    }
  }

  return {
    addListener(_event: "onLyricVideo", listener: (event: unknown) => void) {
      listeners.add(listener);
      return { remove: () => listeners.delete(listener) };
    },

    /** If the check of the picture takes too long, the phone counts as unable to make a video of it. */
    previewImageAsync({ imageUri }: { imageUri: string }): Promise<PictureInfo> {
      return runWithRetries((attempt) => studio.probe(imageUri, attempt), PROBE).catch((error) => {
        if (error instanceof StalledWork) return { canEncode: false, width: 0, height: 0 };
        throw error;
      });
    },

    async previewStyleAsync(request: StyleRequest) {
      const layers = { backgroundUri: await newFile("jpg"), wordsUri: await newFile("png") };
      try {
        await runWithRetries((attempt) => studio.drawStyle(request, layers, attempt), PREVIEW);
        return layers;
      } catch (error) {
        await Promise.all(Object.values(layers).map((uri) => deleteFile(uri).catch(ignore)));
        throw error;
      }
    },

    async startAsync(request: VideoRequest) {
      files += 1;
      const jobId = `video-${Date.now().toString(36)}-${files}`;
      const controller = new AbortController();
      jobs.set(jobId, controller);
      void makeVideo(jobId, request, controller.signal).then((end) => {
        jobs.delete(jobId);
        report({ jobId, ...end });
      });
      return { jobId };
    },

    async cancelAsync(jobId: string) {
      const job = jobs.get(jobId);
      job?.abort();
      return { cancelled: job !== undefined };
    },
  };
}
