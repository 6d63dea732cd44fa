import { printToFileAsync } from "expo-print";
import { waitAtMost } from "../lib/waitAtMost";

// A4 in points.
const SHORT_SIDE = 595;
const LONG_SIDE = 842;

const FIRST_ATTEMPT_MS = 15_000;
const SECOND_ATTEMPT_MS = 90_000;

/**
 * Returns the address of a PDF file with A4 pages. Android may delete the page before it is printed, because expo-print
 * keeps no reference to it. The result never comes then, so the document is printed again, and the first result counts.
 */
export async function printToPdf(html: string, { landscape = false } = {}): Promise<string> {
  const [width, height] = landscape ? [LONG_SIDE, SHORT_SIDE] : [SHORT_SIDE, LONG_SIDE];
  // Without `textZoom`, the page uses the phone's text size, and enlarged text breaks the columns.
  const print = () => printToFileAsync({ html, width, height, textZoom: 100 });
  const first = print();
  const early = await waitAtMost(FIRST_ATTEMPT_MS, first);
  if (early) return early.uri;
  const second = print();
  // If one fails, the other one's result counts.
  const either = Promise.race([first.catch(() => second), second.catch(() => first)]);
  const late = await waitAtMost(SECOND_ATTEMPT_MS, either);
  if (!late) throw new Error("The document could not be printed.");
  return late.uri;
}
