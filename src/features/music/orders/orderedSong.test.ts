/*
 * Builds requests from a few draft fields laid over `firstDraft()` and checks the two texts that
 * `orderedSong` makes of them: the line of details, then the words. The first table covers names,
 * voice, duration and labels; the second covers how a style is named.
 */
import { plain } from "../../../lib/testing/plain";
import type { OrderedWorkProps } from "../../ai/shared/controls/OrderedWork";
import { findStylePreset } from "../catalog/stylePresets";
import { firstDraft, type MusicCoverDraft } from "../form/musicDraft";
import { musicCoverRequest } from "../form/musicRequest";
import { orderedSong } from "./orderedSong";

const audio = { uri: "", fileName: "سهرة علي.mp3", mimeType: "", fileSize: 1, duration: 12 };

const plainTexts = ({ texts }: OrderedWorkProps) => texts.map((text) => plain(text).trim());

// Labels go only if words remain: "[آه]" alone would leave nothing, so it stays. Without lyrics
// the second text is the style, and a composition never names the recording, though `audio` is
// passed here too.
test.each<[Partial<MusicCoverDraft>, details: string, words: string]>([
  [{ lyrics: "[Verse]\nيا ليل\n[Chorus]" }, "سهرة علي", "يا ليل"],
  [
    { title: "زفة", durationMode: "custom", duration: "47", voice: "female", lyrics: "[آه]" },
    "صوت نسائي · المدة 0:47 · زفة من سهرة علي",
    "[آه]",
  ],
  [{ mode: "instrumental", lyrics: "يا ليل", stylePrompt: "عود" }, "موسيقى بدون غناء · سهرة علي", "عود"],
  [{ studioOperation: "generate", title: "زفة خالد", lyrics: "مبروك" }, "زفة خالد", "مبروك"],
])("the song of %j is shown as %s", (entered, details, words) => {
  const request = musicCoverRequest({ ...firstDraft(), ...entered }, audio);
  expect(plainTexts(orderedSong(request, audio, null))).toEqual([details, words]);
});

const template = { id: "sheilat", label: "شيلة حماسية" };

// The same prompt gets the template's label only if `styleId` matches. Otherwise it is cut after
// 20 characters, as "Gulf sheilat, layere…", unless a preset has exactly this prompt.
test.each([
  ["generate", "Gulf sheilat, layered male vocals", template.id, "شيلة حماسية · رثاء"],
  ["generate", "Gulf sheilat, layered male vocals", "", "Gulf sheilat, layere… · رثاء"],
  ["cover", findStylePreset("yemen_adeni")?.prompt ?? "", "", "عدني · رثاء من سهرة علي"],
] as const)(
  "the style of a song (%s) is shown, as it may be the last customer's",
  (studioOperation, stylePrompt, styleId, details) => {
    // The lyrics are needed here: without them the details leave the style out.
    const form = { ...firstDraft(), studioOperation, stylePrompt, title: "رثاء", lyrics: "يا أبي" };
    const request = musicCoverRequest(form, audio, { styleId });
    expect(plainTexts(orderedSong(request, audio, template))).toEqual([details, "يا أبي"]);
  },
);
