import { printToFileAsync } from "expo-print";

// A4 in points.
const SHORT_SIDE = 595;
const LONG_SIDE = 842;

/** Returns the address of a PDF file with A4 pages. */
export async function printToPdf(html: string, { landscape = false } = {}): Promise<string> {
  const [width, height] = landscape ? [LONG_SIDE, SHORT_SIDE] : [SHORT_SIDE, LONG_SIDE];
  // Without `textZoom`, the page uses the phone's text size, and enlarged text breaks the columns.
  return (await printToFileAsync({ html, width, height, textZoom: 100 })).uri;
}
