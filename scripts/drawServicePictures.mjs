/*
 * Fills the gaps in the artwork folder with placeholder tiles. It reads the picture paths out of
 * the table's source text, keeps those without a file, and has a browser page draw each one, which
 * returns it as base64 to be written to disk. Existing pictures stay untouched; to redraw one,
 * delete it first.
 */
import { Buffer } from "node:buffer";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { chromium } from "@playwright/test";
import { findBrowser } from "./tools/browser.mjs";
import { projectFolder } from "./tools/run.mjs";

/* Draws what shippedPictures.ts names and nobody has drawn yet: initials on a tile. */

const folder = join(projectFolder, "src/features/digital/artwork");
const table = readFileSync(join(folder, "shippedPictures.ts"), "utf8");
/**
 * From require("./games/gift-card.webp") it takes the path ./games/gift-card.webp and the name
 * gift-card.
 */
const missing = [...table.matchAll(/require\("(\.\/\w+\/(.+?)\.webp)"\)/g)]
  .map(([, file, name]) => ({ path: join(folder, file), name }))
  .filter(({ path }) => !existsSync(path));

const browser = await chromium.launch({ executablePath: await findBrowser() });
const page = await browser.newPage();
for (const { path, name } of missing) {
  // Playwright sends drawTile to the page as text, so it can use only its argument and what the
  // page has.
  const base64 = await page.evaluate(drawTile, { initials: initialsOf(name), hue: hueOf(name) });
  writeFileSync(path, Buffer.from(base64, "base64"));
}
await browser.close();
console.log(`${missing.length} pictures drawn.`);

function initialsOf(name) {
  const words = name.split("-").filter((word) => word !== "of");
  // "tower-of-gold" gives TG, and the single word "music" gives MU.
  const letters = words.length > 1 ? words.map((word) => word[0]).join("") : name;
  return letters.slice(0, 2).toUpperCase();
}

/** From green over blue to red: white is hard to read on yellow. */
function hueOf(name) {
  // The same name keeps its hue, from 155 to 354. For "a": (7 × 31 + 97) % 997 = 314, then 314 %
  // 200 = 114, so 269.
  return 155 + ([...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 997, 7) % 200);
}

/** Runs in the page. */
function drawTile({ initials, hue }) {
  const side = 256;
  const canvas = Object.assign(document.createElement("canvas"), { width: side, height: side });
  const pen = canvas.getContext("2d");

  const ground = pen.createLinearGradient(0, 0, side, side);
  ground.addColorStop(0, `hsl(${hue} 60% 48%)`);
  ground.addColorStop(1, `hsl(${hue + 28} 64% 28%)`);
  pen.fillStyle = ground;
  pen.fillRect(0, 0, side, side);

  pen.fillStyle = "rgb(255 255 255 / 0.09)";
  for (const [x, y, radius] of [
    [side * 0.9, side * 0.08, side * 0.42],
    [side * 0.06, side * 0.98, side * 0.3],
  ]) {
    pen.beginPath();
    pen.arc(x, y, radius, 0, 2 * Math.PI);
    pen.fill();
  }

  pen.fillStyle = "white";
  pen.font = `900 ${side * 0.4}px "Noto Sans", "DejaVu Sans", sans-serif`;
  pen.textAlign = "center";
  const { actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = pen.measureText(initials);
  // y is the baseline. Letters 75 high with nothing below it get (256 + 75) / 2 = 165.5 and so
  // reach from 90.5 to 165.5, around the middle at 128.
  pen.fillText(initials, side / 2, (side + above - below) / 2);
  return canvas.toDataURL("image/webp", 0.9).split(",")[1];
}
