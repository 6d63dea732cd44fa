/** Draws the app's logo for the images in assets/ that the phone needs. Run it after changing the logo. */
import { chromium } from "@playwright/test";
import { findBrowser } from "./tools/browser.mjs";

const PRIMARY = "#7C6CFF";

/** The letters "SV" in a box of 109 by 65. The lyric videos' sticker.ts has a copy. */
const LETTERS = `
  <path d="M 36.4 13.6 A 15.5 12.5 0 1 0 22.5 32.5 A 15.5 12.5 0 1 1 8.6 51.4" fill="none" stroke="#FFF" stroke-width="15" />
  <path d="M 51 0 H 67.5 L 80 42 L 92.5 0 H 109 L 88.5 65 H 71.5 Z" fill="#FFF" />`;

/** The letters with the given width, in the middle of a square of 100 by 100. */
const mark = (width) => {
  const scale = width / 109;
  return `<g transform="translate(${50 - width / 2} ${50 - (65 * scale) / 2}) scale(${scale})">${LETTERS}</g>`;
};

const PICTURES = {
  icon: { size: 1024, drawing: `<rect width="100" height="100" fill="${PRIMARY}" />${mark(58)}` },
  // Phones cut the adaptive icon into different shapes. Only a circle with 61 % of the width is always visible.
  iconForeground: { size: 1024, drawing: mark(46) },
  notification: { size: 96, drawing: mark(96) },
  splash: { size: 912, drawing: `<rect width="100" height="100" rx="31" fill="${PRIMARY}" />${mark(48)}` },
};

const browser = await chromium.launch({ executablePath: await findBrowser() });
for (const [name, { size, drawing }] of Object.entries(PICTURES)) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  await page.setContent(`<style>body { margin: 0 }</style>
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" style="display: block">${drawing}</svg>`);
  await page.screenshot({ path: `assets/${name}.png`, omitBackground: true });
}
await browser.close();
