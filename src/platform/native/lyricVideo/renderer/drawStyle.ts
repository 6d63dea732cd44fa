import { videoSides } from "./videoSides";
import { setStage } from "./lyricStage";
import { newCanvas, type Drawing } from "./newCanvas";
import { withPicture } from "./picture";
import { sceneAt } from "./scenes";
import { paintSticker } from "./sticker";
import type { LyricWord, LyricLook } from "./types";

const ARABIC_WORDS = "كلمات أغنيتك تظهر هنا مع الصوت";
/** A preview is shown small, so its sides are three quarters of the video's. */
const SCALE = 0.75;

/**
 * Draws the video as it is while the last word of the first line is sung: a background, and the words to lay over it. If
 * `sampleText` is empty, the words are Arabic.
 */
export async function drawStyle(
  file: Blob,
  look: LyricLook,
  sampleText: string,
): Promise<{ background: Blob; words: Blob }> {
  return withPicture(file, async (picture) => {
    const full = videoSides(picture, { long: 1920, short: 1080 });
    const sides = { width: full.width * SCALE, height: full.height * SCALE };
    const still = await picture.draw(sides);
    const layer = newCanvas(sides);
    const stage = await setStage(still, look);
    if (look.watermark) await paintSticker(layer.context, sides, stage.place);

    const lines = stage.linesOf(sampleWords(sampleText.trim() || ARABIC_WORDS));
    const scene = sceneAt(lines, look.effect, (lines[0]?.endS ?? 0) - 0.5);
    if (scene) stage.painterOf(scene.line).paint(layer.context, scene);
    return {
      background: await toFile(still, { type: "image/jpeg", quality: 0.9 }),
      words: await toFile(layer, { type: "image/png" }),
    };
  });
}

/** Each word is sung for a second. */
function sampleWords(text: string): LyricWord[] {
  return text.split(/\s+/).map((word, index) => ({ word, startS: index, endS: index + 1, lineEnd: false }));
}

const toFile = ({ canvas }: Drawing, options: ImageEncodeOptions) => canvas.convertToBlob(options);
