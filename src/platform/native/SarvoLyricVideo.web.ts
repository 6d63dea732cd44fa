import { buildSettings } from "../buildSettings";
import { CACHE, createFolder, readFile, writeFile } from "../web/fileStore";
import { drawLyrics, type LyricLook } from "../web/lyricDrawing";
import { sandboxSettings } from "../web/sandboxControls";

/*
 * Stands in for the phone's video renderer. The preview is drawn on a canvas; the finished film is always the same one.
 * The setting `lyricVideo` says how it goes: "" (three seconds), "slow" (a minute), "fails", "cannot-encode" (any
 * picture) or "no-preview" (a renderer that is too old to draw one).
 */

const FOLDER = `${CACHE}lyric-video/`;
const PREVIEW_SIDE = 720;
const STEPS = 12;
const STEP_MS = 250;
const SLOW_STEP_MS = 5000;

const listeners = new Set<(payload: unknown) => void>();
const jobs = new Map<string, ReturnType<typeof setInterval>>();
const tell = (payload: object) => listeners.forEach((listener) => listener(payload));

async function newFile(extension: string, content: Blob): Promise<string> {
  const uri = `${FOLDER}${crypto.randomUUID()}.${extension}`;
  await createFolder(FOLDER);
  await writeFile(uri, content);
  return uri;
}

async function drawFile(size: DOMRect, draw: (context: CanvasRenderingContext2D) => void): Promise<string> {
  const canvas = document.createElement("canvas");
  Object.assign(canvas, { width: size.width, height: size.height });
  const context = canvas.getContext("2d");
  if (context) draw(context);
  const content = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
  if (!content) throw new Error("تعذر رسم المعاينة.");
  return newFile("png", content);
}

async function drawPreview({ imageUri, ...look }: LyricLook & { imageUri: string }) {
  const picture = await createImageBitmap(await readFile(imageUri));
  const scale = Math.min(1, PREVIEW_SIDE / Math.max(picture.width, picture.height));
  const size = new DOMRect(0, 0, Math.round(picture.width * scale), Math.round(picture.height * scale));
  return {
    backgroundUri: await drawFile(size, (context) =>
      context.drawImage(picture, 0, 0, size.width, size.height),
    ),
    wordsUri: await drawFile(size, (context) => drawLyrics(context, look)),
  };
}

function endJob(jobId: string): boolean {
  clearInterval(jobs.get(jobId));
  return jobs.delete(jobId);
}

async function finish(jobId: string): Promise<void> {
  try {
    if (sandboxSettings().lyricVideo === "fails") throw new Error("توقف ترميز الفيديو على هذا الهاتف.");
    const reply = await fetch(`${buildSettings.workerUrl}/sandbox/media/advert.webm`);
    const film = await reply.blob();
    const uri = await newFile("mp4", film);
    tell({ jobId, state: "completed", uri, bytes: film.size });
  } catch (error) {
    tell({ jobId, state: "failed", error: error instanceof Error ? error.message : "" });
  }
}

export const SarvoLyricVideo = {
  addListener(_event: "onLyricVideo", listener: (payload: unknown) => void) {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  },

  async previewImageAsync({ imageUri }: { imageUri: string }) {
    const { width, height } = await createImageBitmap(await readFile(imageUri));
    return { canEncode: sandboxSettings().lyricVideo !== "cannot-encode", width, height };
  },

  get previewStyleAsync() {
    return sandboxSettings().lyricVideo === "no-preview" ? undefined : drawPreview;
  },

  async startAsync() {
    const jobId = crypto.randomUUID();
    let steps = 0;
    const stepMs = sandboxSettings().lyricVideo === "slow" ? SLOW_STEP_MS : STEP_MS;
    const timer = setInterval(() => {
      steps += 1;
      tell({ jobId, state: "exporting", progress: (steps / STEPS) * 100 });
      if (steps === STEPS && endJob(jobId)) void finish(jobId);
    }, stepMs);
    jobs.set(jobId, timer);
    return { jobId };
  },

  async cancelAsync(jobId: string) {
    const cancelled = endJob(jobId);
    if (cancelled) tell({ jobId, state: "cancelled" });
    return { cancelled };
  },
};
