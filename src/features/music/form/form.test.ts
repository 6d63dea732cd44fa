/*
 * Calls the form's plain functions with small fixed inputs and compares the request, the problem
 * message, the slider weights and the accepted text lengths. `form` is a complete cover, and
 * `song` is the same form as a composition with a style; the cases override a few of their fields.
 * Except in the last test the catalogue is null or not involved, so the expected numbers are those
 * of the default models, limits and presets.
 */
import { normalizeMusicCoverCatalog } from "../catalog/coverCatalog";
import type { MusicSourceAudio } from "../source/musicSource";
import { acceptsLyrics, acceptsNegativeTags, musicFormLimits } from "./formLimits";
import { effectiveWeights, withMovedWeight } from "./formWeights";
import type { MusicForm } from "./musicForm";
import { musicFormProblem } from "./musicFormProblem";
import { musicCoverRequest } from "./musicRequest";

/**
 * Some values are here to be trimmed or left out: the spaces around the title, the blank
 * exclusions, and a length that "source" makes irrelevant.
 */
const form: MusicForm = {
  studioOperation: "cover",
  mode: "vocal",
  title: " ليلة ",
  model: "V6",
  stylePrompt: "",
  negativeTags: " ",
  voice: "female",
  fidelity: "creative",
  variety: 1,
  durationMode: "source",
  duration: "95",
  audioWeight: null,
  styleWeight: null,
  weirdnessConstraint: null,
  lyrics: "\nيا ليل\n",
};
const song: MusicForm = { ...form, studioOperation: "generate", stylePrompt: "Yemeni pop" };
const recording = (duration = 60): MusicSourceAudio => ({
  uri: "file:///a",
  fileName: "a.mp3",
  mimeType: "audio/mpeg",
  fileSize: 9,
  duration,
});
const track: MusicSourceAudio = {
  kind: "generated",
  sourceOrderId: "o",
  sourceAudioId: "t",
  fileName: "a",
  duration: null,
};
/** Drops absent fields, as JSON does. */
const sent = (...input: Parameters<typeof musicCoverRequest>): unknown =>
  JSON.parse(JSON.stringify(musicCoverRequest(...input)));

test("a cover's request has its source and the chosen settings only", () => {
  const chosen = { model: "V6", mode: "vocal", title: "ليلة", fidelity: "creative", variety: 1 };
  expect(sent(form, recording())).toEqual({
    fileName: "a.mp3",
    mimeType: "audio/mpeg",
    fileSize: 9,
    sourceDurationSeconds: 60,
    ...chosen,
    voiceGender: "female",
    lyrics: "\nيا ليل\n",
  });
  // A weight of 0 is a choice and has to be sent, unlike null. This form still has a voice and
  // lyrics, but an instrumental's request has neither.
  const instrumental = { ...form, mode: "instrumental", durationMode: "custom", styleWeight: 0 } as const;
  expect(sent(instrumental, track)).toEqual({
    sourceOrderId: "o",
    sourceAudioId: "t",
    ...chosen,
    mode: "instrumental",
    duration: 95,
    styleWeight: 0,
  });
});

test("a composition's request has its style, but no fields of a recording", () => {
  const origin = { id: "s", version: 2, label: "نمط" };
  const weighed = { ...song, audioWeight: 0.2, voice: "auto" } as const;
  const request = {
    operation: "generate",
    model: "V6",
    mode: "vocal",
    title: "ليلة",
    style: "Yemeni pop",
    variety: 1,
    lyrics: "\nيا ليل\n",
    audioWeight: 0.2,
  };
  expect(sent(weighed, recording())).toEqual(request);
  // A saved style that is used unchanged wins over its origin: with a style id, `derivedFrom`
  // isn't sent.
  expect(sent(weighed, null, { styleId: "t", styleVersion: 3, derivedFrom: origin })).toEqual({
    ...request,
    styleId: "t",
    styleVersion: 3,
  });
  // Without a style id the origin is sent instead, reduced to its id and version. `toEqual` treats
  // the undefined fields as absent.
  expect(sent({ ...weighed, mode: "instrumental" }, null, { styleId: "", derivedFrom: origin })).toEqual({
    ...request,
    mode: "instrumental",
    lyrics: undefined,
    audioWeight: undefined,
    derivedFrom: { id: "s", version: 2 },
  });
});

// An empty message means that there is no problem. A recording of 480.4 seconds still passes the
// limit of 480, but one of 480.6 doesn't. An unknown length is a problem for a recording, but not
// for a track of the library.
test.each<[string, Partial<MusicForm>, MusicSourceAudio | null, string]>([
  ["a sound cover", {}, recording(480.4), ""],
  ["no source", {}, null, "اختر ملفًا صوتيًا أولًا."],
  ["a recording of unknown length", {}, recording(0), "تعذر التحقق من مدة الملف الصوتي. أعد اختياره."],
  ["a track of unknown length", {}, track, ""],
  ["a long recording", {}, recording(480.6), "مدة الملف تتجاوز الحد المسموح (8:00)."],
  ["a long track", {}, { ...track, duration: 600 }, "مدة الملف تتجاوز الحد المسموح (8:00)."],
  ["a long title", { title: "ا".repeat(81) }, track, "العنوان يتجاوز 80 حرفًا."],
  ["a long style", { stylePrompt: "s".repeat(1001) }, track, "وصف النمط يتجاوز 1000 حرفًا."],
  ["long exclusions", { negativeTags: "s".repeat(201) }, track, "استبعاد الأنماط لا يقبل أكثر من 200 حرف."],
  ["no lyrics", { lyrics: " \n" }, track, "أدخل كلمات الأغنية قبل إنشاء الكوفر."],
  ["long lyrics", { lyrics: "ا".repeat(5001) }, track, "الكلمات تتجاوز 5000 حرفًا."],
  ["an instrumental", { mode: "instrumental", lyrics: "" }, track, ""],
  ["an unknown model", { model: "V5" }, track, "محرك التوليد المحدد غير متاح حاليًا."],
  [
    "half a second",
    { durationMode: "custom", duration: "95.5" },
    track,
    "مدة النتيجة يجب أن تكون بين 10 و360 ثانية.",
  ],
  ["an own length", { durationMode: "custom" }, track, ""],
  ["a wrong weight", { styleWeight: 1.2 }, track, "الالتزام بالنمط يجب أن يكون بين 0 و100%."],
])("the form's problem with %s", (_case, fields, audio, problem) => {
  expect(musicFormProblem({ ...form, ...fields }, audio, null)).toBe(problem);
});

test("a song needs its title and style, but no source", () => {
  // 1000 characters are five times what a cover accepts as exclusions; a composition has a limit
  // of its own.
  expect(musicFormProblem({ ...song, negativeTags: "s".repeat(1000) }, null, null)).toBe("");
  expect(musicFormProblem({ ...song, title: " " }, null, null)).toBe("أدخل عنوان الأغنية ونمطها أولًا.");
});

test("the first moved slider fixes the others of a cover, but not those of a composition", () => {
  // 0.5 and 0.6 come from the "creative" preset of the form, and 0.456 is rounded to hundredths.
  expect(withMovedWeight(form, null, "styleWeight", 0.456)).toEqual({
    audioWeight: 0.5,
    styleWeight: 0.46,
    weirdnessConstraint: 0.6,
  });
  const moved = withMovedWeight(song, null, "audioWeight", 0.2);
  expect(moved).toEqual({ audioWeight: 0.2, styleWeight: null, weirdnessConstraint: null });
  // Weights left at null still get a value for the sliders: the composition's defaults, whatever
  // the fidelity is.
  expect(effectiveWeights({ ...song, ...moved }, null)).toEqual({
    audioWeight: 0.2,
    styleWeight: 0.7,
    weirdnessConstraint: 0.3,
  });
  // A value that isn't a number leaves the weights as they were, so it doesn't count as the first
  // move either.
  expect(withMovedWeight(form, null, "styleWeight", NaN)).toMatchObject({
    audioWeight: null,
    styleWeight: null,
  });
});

test("a text that the assistant has made too long can be shortened", () => {
  const limits = musicFormLimits(form, normalizeMusicCoverCatalog({ limits: { lyricsChars: 3000 } }));
  const changes = (accepts: typeof acceptsLyrics, ...lengths: [current: number, changed: number][]) =>
    lengths.map(([current, changed]) => accepts("ا".repeat(current), "ا".repeat(changed), limits));
  // 7000 characters are over the limit of 3000, so the maximum while typing rises to 10,000; at
  // exactly 3000 it stays 3000.
  const lyrics = changes(acceptsLyrics, [2999, 3000], [3000, 3001], [7000, 6999], [10_000, 10_001]);
  expect(lyrics).toEqual([true, false, true, false]);
  // Exclusions are stricter: from 250 characters the maximum is 249, so a change of the same
  // length is refused too.
  const exclusions = changes(acceptsNegativeTags, [199, 200], [200, 201], [250, 249], [250, 250]);
  expect(exclusions).toEqual([true, false, true, false]);
});
