import { sampleOf } from "./sampleOf";

const LONG = "يا عدن يا زينة المدن يا بحر يا موج يا سفن تجري";

test.each([
  ["the first line, as long as it is", `[المقطع 1]\n${LONG}\nيا ليل`, LONG],
  ["in a song of one line what the video shows as one", LONG, "يا عدن يا زينة المدن يا بحر يا موج يا"],
  ["up to the first comma", `يا عـدن، ${LONG}`, "يا عدن،"],
  ["nothing of a song without words", "[موسيقى]", ""],
])("the preview shows %s", (_, lyrics, sample) => {
  expect(sampleOf(lyrics)).toBe(sample);
  expect(sampleOf(`${lyrics}${" ".repeat(300)}`)).toBe(sample);
});
