// Makes the announcement's pictures and video, the adverts' sound and the song: `node sandbox/media/make.mjs` (needs
// ffmpeg and Chromium).
import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { chromium } from "@playwright/test";
import { findBrowser } from "../../scripts/tools/browser.mjs";

const FRAMES_PER_SECOND = 15;
const SECONDS = 6;
const SONG_SECONDS = 30;
/** Four notes, so that a tester hears a video that continues after it has left the screen. */
const MELODY = "0.2*sin(2*PI*t*(330+110*floor(mod(t,2)*2)))*exp(-3*mod(t,0.5))";

const browser = await chromium.launch({ executablePath: await findBrowser() });
const page = await browser.newPage({ viewport: { width: 960, height: 540 } });
await page.goto(new URL("scene.html", import.meta.url).href);

const takePicture = async (file, scene, seconds) => {
  // The function runs inside the page and can't see this script's variables, so the scene and the
  // time are passed as arguments.
  await page.evaluate(([name, time]) => globalThis.draw(name, time), [scene, seconds]);
  await page.screenshot({ path: file, type: "jpeg", quality: 82 });
};
const beside = (name) => join(import.meta.dirname, name);

await takePicture(beside("packages.jpg"), "packages");
await takePicture(beside("wallet.jpg"), "wallet");
await takePicture(beside("poster.jpg"), "video");

const frames = mkdtempSync(join(tmpdir(), "advert-"));
// 90 frames, named 000.jpg to 089.jpg to match the %03d pattern that ffmpeg reads. Frame 45 shows
// the scene at second 3.
for (let index = 0; index < FRAMES_PER_SECOND * SECONDS; index += 1) {
  await takePicture(
    join(frames, `${String(index).padStart(3, "0")}.jpg`),
    "video",
    index / FRAMES_PER_SECOND,
  );
}
await browser.close();

const video = `-framerate ${FRAMES_PER_SECOND} -i ${join(frames, "%03d.jpg")}`;
/**
 * A comma separates filters in ffmpeg, so those in the formula are escaped. The formula is its own
 * array element and isn't split at spaces.
 */
const soundOf = (seconds) => [
  ...`-f lavfi -t ${seconds} -i`.split(" "),
  `aevalsrc=${MELODY.replaceAll(",", "\\,")}:s=48000`,
];
/**
 * The width becomes 640 and -2 picks an even height in proportion, so 960x540 becomes 640x360. A
 * bitrate of 0 lets crf alone set the quality.
 */
const format = "-vf scale=640:-2 -c:v libvpx-vp9 -b:v 0 -crf 40 -c:a libopus -b:a 32k -y";
execFileSync("ffmpeg", [
  ...video.split(" "),
  ...soundOf(SECONDS),
  ...format.split(" "),
  beside("advert.webm"),
]);
// execFileSync waits for ffmpeg to end, so the frames are no longer needed here.
rmSync(frames, { recursive: true });
// Both files hold the same melody and differ only in length.
for (const [file, seconds] of [
  ["tone.mp3", SECONDS],
  ["song.mp3", SONG_SECONDS],
]) {
  const format = "-c:a libmp3lame -b:a 32k -ac 1 -y".split(" ");
  execFileSync("ffmpeg", [...soundOf(seconds), ...format, beside(file)]);
}
