/*
 * Checks how a song tool's request is opened with defaults for a track and then reduced to what is
 * sent to the server. The helper below runs both steps in a row, so an expected value shows the
 * default together with its conversion. The later tests cover which earlier order may supply a
 * lyric video's timed words, and the search for stems. Everything runs on plain objects, without a
 * call to the server.
 */
import { normalizeMusicCoverCatalog } from "../catalog/coverCatalog";
import { getHistoryItems } from "../replies/musicOrders";
import { processingRequest, requestForTrack, trackOf, type MusicProcessingComposer } from "./openRequest";
import { findStems } from "./stems";
import type { MusicProcess } from "./trackProcesses";

/**
 * The order of both lists matters: the first mode and the first stem become the defaults expected
 * below.
 */
const { processing } = normalizeMusicCoverCatalog({
  processing: { separationModes: ["split_stem_advanced", "separate_vocal"], stemNames: ["Bass", "Oud"] },
});
const order = { orderId: "order-1", status: "completed", mediaExpired: false } as const;

function request(
  operation: MusicProcess,
  duration: number | null,
  typed: Partial<MusicProcessingComposer> = {},
) {
  const track = { id: "track-1", title: "يا طير", duration };
  // Typed values are spread last, so they replace the defaults.
  return processingRequest({ ...requestForTrack(operation, order, track, processing, []), ...typed });
}

test.each([
  [185.337, "165.33", "30"],
  [45.5, "25.5", "22.75"],
  [20.29, "0.29", "10.14"],
  [20, "10", "10"],
  [null, "0.01", "0"],
])("a track of %s s is extended from %s s, and replaced up to %s s", (duration, continueAt, infillEndS) => {
  expect(request("extend", duration)).toMatchObject({ continueAt });
  expect(request("replace", duration)).toMatchObject({ infillStartS: "0", infillEndS });
});

test("the request has the operation's own fields only, with Latin digits", () => {
  const source = { sourceOrderId: "order-1", sourceAudioId: "track-1" };
  expect(request("wav", 30)).toEqual({ operation: "wav", ...source });
  expect(request("lyrics_timing", 30)).toEqual({ operation: "lyrics_timing", ...source });
  const separation = { operation: "separation", ...source };
  expect(request("separation", 30)).toEqual({
    ...separation,
    separationMode: "split_stem_advanced",
    stemName: "Bass",
  });
  // The composer still holds "Bass" here, but only the advanced split sends a stem.
  expect(request("separation", 30, { separationMode: "separate_vocal" })).toEqual({
    ...separation,
    separationMode: "separate_vocal",
  });
  expect(request("extend", 30, { continueAt: "١٢٫٥" })).toMatchObject({ continueAt: "12.5" });
  expect(request("replace", 30, { infillStartS: "٣", infillEndS: "7,25" })).toMatchObject({
    infillStartS: "3",
    infillEndS: "7.25",
  });
});

test("a lyric video reuses paid words only if they belong to its own track", () => {
  const own = {
    orderId: "own",
    operation: "lyrics_timing",
    status: "completed",
    sourceOrderId: "order-1",
    sourceAudioId: "track-1",
    wordsCount: 4,
  };
  // Each entry breaks one condition of the match.
  const others = [
    { ...own, orderId: "same song", sourceAudioId: "track-2" },
    { ...own, orderId: "another song", sourceOrderId: "order-2" },
    { ...own, orderId: "refunded", status: "failed" },
    { ...own, orderId: "wordless", wordsCount: 0 },
  ];
  const track = { id: "track-1", title: "يا طير" };
  const reused = (items: object[]) =>
    requestForTrack("lyrics_timing", order, track, processing, getHistoryItems({ items }))
      .reusableTimingOrderId;
  expect(reused(others)).toBe("");
  // The valid order comes last, so the search must pass over the others.
  expect(reused([...others, own])).toBe("own");
  const [sameSong, anotherSong, refunded] = others.map(trackOf);
  // The key consists of the source alone, so status doesn't change it.
  expect(refunded).toBe(trackOf(own));
  expect([sameSong, anotherSong]).not.toContain(trackOf(own));
});

test("stems are searched by their shown names, and at most sixteen are listed", () => {
  expect(findStems(["Bass", "Oud", "Guitar", "Electric Guitar"], " الجيتار ")).toEqual([
    "Guitar",
    "Electric Guitar",
  ]);
  expect(findStems(["Bass", "Oud"], "oud")).toEqual(["Oud"]);
  expect(
    findStems(
      Array.from({ length: 40 }, (_, index) => `Stem ${index}`),
      "",
    ),
  ).toHaveLength(16);
});
