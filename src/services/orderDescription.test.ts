/*
 * Checks that a request is summed up as words, choices and files by a table with one entry per
 * field. One test compares results; the other relies on the type checker.
 */
import { describeRequest, type DescribedFields } from "./orderDescription";

interface Song {
  title?: string;
  lyrics: string;
  styleWeight?: number;
  variety?: number;
  photo: { size: number } | null;
  clientId: string;
}

/**
 * Shared by two fields, yet the choice is expected once in the result.
 */
const tuned = () => ({ choices: ["ضبط الأداء: مخصص"] });
const fields: DescribedFields<Song> = {
  styleWeight: tuned,
  variety: tuned,
  title: (title) => ({ words: [title] }),
  lyrics: (lyrics) => ({ words: [lyrics] }),
  // Takes no null: a request without a photo is expected to give no file.
  photo: ({ size }) => ({ files: [{ identity: String(size) }] }),
  clientId: "invisible",
};

// The title comes before the lyrics although the request has it later, so the table sets the
// order.
test("a request is described by its visible fields, whichever it has", () => {
  const song = { lyrics: " يا ليل\n", photo: null, clientId: "a" };
  expect(describeRequest<Song>(song, fields)).toEqual({ words: ["يا ليل"], choices: [], files: [] });
  const tunedSong = { ...song, title: "زفة", styleWeight: 0, variety: 1, photo: { size: 5 } };
  expect(describeRequest<Song>(tunedSong, fields)).toEqual({
    words: ["زفة", "يا ليل"],
    choices: ["ضبط الأداء: مخصص"],
    files: [{ identity: "5" }],
  });
});

// Each expected error fails the type check if the line below it compiles. The assertion at the end
// merely uses the values.
test("a request doesn't compile while one of its fields isn't described", () => {
  const { clientId, ...others } = fields;
  // @ts-expect-error
  const incomplete: DescribedFields<Song> = others;
  // @ts-expect-error A field that only some of a union's members have.
  const ofUnion: DescribedFields<Song | { exclusions?: string }> = fields;
  const song: Song | { exclusions: string } = { exclusions: "" };
  // @ts-expect-error
  describeRequest<Song | { exclusions: string }>(song, fields);
  expect([clientId, incomplete, ofUnion]).toHaveLength(3);
});
