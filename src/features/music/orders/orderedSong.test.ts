import { plain } from "../../../lib/testing/plain";
import { firstDraft, type MusicCoverDraft } from "../form/musicDraft";
import { musicCoverRequest } from "../form/musicRequest";
import { orderedSong } from "./orderedSong";

const audio = { uri: "", fileName: "سهرة علي.mp3", mimeType: "", fileSize: 1, duration: 12 };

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
  expect(orderedSong(request, audio).texts.map((text) => plain(text).trim())).toEqual([details, words]);
});
