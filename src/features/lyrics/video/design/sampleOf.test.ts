/*
 * Checks which part of the lyrics the preview shows as its sample.
 */
import { sampleOf } from "./sampleOf";

/**
 * Has 12 words. As the first of several lines it stays whole; as the only line it is cut after 10.
 */
const LONG = "يا عدن يا زينة المدن يا بحر يا موج يا سفن تجري";

test.each([
  ["the first line, however long it is", `[المقطع 1]\n${LONG}\nيا ليل`, LONG],
  ["the video's first line, if the lyrics have only one", LONG, "يا عدن يا زينة المدن يا بحر يا موج يا"],
  ["up to the first comma", `يا عـدن، ${LONG}`, "يا عدن،"],
  ["nothing of a song without words", "[موسيقى]", ""],
])("the preview shows %s", (_, lyrics, sample) => {
  expect(sampleOf(lyrics)).toBe(sample);
  // The spaces push the text past 200 characters, so it is split into pieces, and the sample must
  // not change.
  expect(sampleOf(`${lyrics}${" ".repeat(300)}`)).toBe(sample);
});
