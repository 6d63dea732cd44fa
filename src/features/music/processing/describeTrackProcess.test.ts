/*
 * Checks the description by which an order for a song tool is recognised. Requests are built with
 * the real `requestForTrack` and `requestForRecording`, so the defaults these fill in are covered
 * along with the wording.
 */
import { normalizeMusicCoverCatalog } from "../catalog/coverCatalog";
import { describeTrackProcess } from "./describeTrackProcess";
import { requestForRecording, requestForTrack, type MusicProcessingComposer } from "./openRequest";
import type { MusicProcess } from "./trackProcesses";

const { processing } = normalizeMusicCoverCatalog({
  processing: { separationModes: ["split_stem_advanced"], stemNames: ["Bass"] },
});
/**
 * `requestForTrack` gets a finished order whose media is still there. Its id and the track's id
 * together form the expected file identity, `order-1 track-1`.
 */
const order = { orderId: "order-1", status: "completed", mediaExpired: false } as const;
const track = { id: "track-1", title: "زفة", duration: 95 };

// Words and choices are compared in order. The duration 95 reads 1:35, the Arabic digits `٧٥`
// arrive as 75, and "replace" expects the title twice: once for the source song and once for the
// new version.
test.each<[MusicProcess, Partial<MusicProcessingComposer>, words: string[], choices: string[]]>([
  ["wav", {}, ["زفة"], ["المدة 1:35"]],
  ["separation", {}, ["زفة"], ["المدة 1:35", "آلة محددة", "البيس"]],
  [
    "extend",
    { continueAt: "٧٥", style: "عود", lyrics: "يا ليل" },
    ["زفة", "عود", "يا ليل"],
    ["المدة 1:35", "من الثانية 75"],
  ],
  [
    "replace",
    { prompt: "ناي هادئ", fullLyrics: "مبروك" },
    ["زفة", "زفة", "ناي هادئ", "مبروك"],
    ["المدة 1:35", "من الثانية 0", "إلى الثانية 30"],
  ],
])("the order %s with %j is described by its song and its settings", (operation, typed, words, choices) => {
  const opened = { ...requestForTrack(operation, order, track, processing, []), ...typed };
  const files = [{ identity: "order-1 track-1" }];
  expect(describeTrackProcess(opened)).toEqual({ words, choices, files });
});

test("a recording of the phone is recognised when it is picked again", () => {
  const describe = (uri: string) => {
    const audio = { uri, fileName: "تسجيل 1.wav", mimeType: "audio/wav", fileSize: 9, duration: 12 };
    return describeTrackProcess(requestForRecording(audio, processing));
  };
  // Two different uris must give equal descriptions, since identity rests on the file's name and
  // size: `تسجيل 1.wav` with 9 bytes.
  expect(describe("file:///a")).toEqual(describe("file:///b"));
  expect(describe("file:///a").files).toEqual([{ identity: "تسجيل 1.wav 9" }]);
});
