/*
 * Checks how a song is described beside its price and when two described songs count as the same.
 * Each case starts from the first draft of the form, changes a few fields, builds a real request
 * with `musicCoverRequest` and passes that to `describeSong`. The results are then read as plain
 * texts or compared as whole orders.
 */
import { toldApart } from "../../../frame/describeOrder";
import { isSameOrder, looksSame } from "../../../frame/sameOrder";
import { plain } from "../../../lib/testing/plain";
import { orderedWork } from "../../ai/shared/orderedWork";
import { findStylePreset } from "../catalog/stylePresets";
import { firstDraft, formOf, type MusicCoverDraft } from "../form/musicDraft";
import { musicCoverRequest } from "../form/musicRequest";
import { adoptedUpload } from "../source/librarySources";
import type { MusicSourceAudio } from "../source/musicSource";
import { describeSong } from "./describeSong";

/**
 * The title is expected to be the file name without its extension, and 12 seconds to read as
 * "0:12".
 */
const audio = { uri: "", fileName: "سهرة علي.mp3", mimeType: "", fileSize: 1, duration: 12 };
const template = { id: "sheilat", label: "شيلة حماسية" };

/**
 * The template is passed in every case, so `styleId` alone decides whether the song counts as an
 * unchanged template.
 */
const described = (entered: Partial<MusicCoverDraft>, styleId = "", source: MusicSourceAudio = audio) => {
  // The title is set apart from the draft, so a case that enters none has an empty one.
  const form = { ...formOf({ ...firstDraft(), ...entered }), title: entered.title ?? "", model: "V6" };
  const request = musicCoverRequest(form, source, { styleId });
  return describeSong(request, { audio: source, template, catalog: null });
};
/** As it is shown beside the price. */
const shown = (...entered: Parameters<typeof described>) =>
  orderedWork(described(...entered)).texts.map((text) => plain(text).trim());

/**
 * The name and price are the same for all songs, so only the description can tell them apart.
 */
const summaryOf = (...entered: Parameters<typeof described>) => ({
  what: "أغنية «زفة»",
  price: "",
  description: described(...entered),
});

const composed = { studioOperation: "generate", title: "زفة", lyrics: "مبروك" } as const;
/**
 * The weight of 0.9 differs from the default of 0.7. It therefore shows as a custom setting,
 * unless the template is unchanged and its name stands for all its settings.
 */
const ofTemplate = {
  ...composed,
  compositionStylePrompt: "Gulf sheilat, layered male vocals",
  compositionNegativeTags: "metal",
  compositionStyleWeight: 0.9,
};

// Each row has a name, the entered fields, the expected texts and perhaps a style id. Choices and
// the title share the first text, and the lyrics follow without labels such as "[Verse]". Lyrics
// of nothing but a label stay as they are, or no text would be left.
test.each<[string, Partial<MusicCoverDraft>, string[], styleId?: string]>([
  ["a cover", { lyrics: "[Verse]\nيا ليل\n[Chorus]" }, ["سهرة علي", "يا ليل"]],
  ["lyrics of nothing but a label", { lyrics: "[آه]" }, ["سهرة علي", "[آه]"]],
  [
    "a cover with its own title, voice and length",
    { title: "زفة", durationMode: "custom", duration: "47", voice: "female", lyrics: "يا ليل" },
    ["صوت نسائي · المدة 0:47 · سهرة علي · زفة", "يا ليل"],
  ],
  [
    "music without words",
    { mode: "instrumental", lyrics: "يا ليل", stylePrompt: "عود" },
    ["موسيقى بدون غناء · مدة التسجيل 0:12 · سهرة علي", "عود"],
  ],
  [
    "a style from the list",
    { stylePrompt: findStylePreset("yemen_adeni")?.prompt, lyrics: "يا ليل" },
    ["عدني · سهرة علي", "يا ليل"],
  ],
  ["a composed song", composed, ["زفة", "مبروك"]],
  [
    "a composed song with the name of the last cover's recording",
    { ...composed, title: "سهرة علي" },
    ["سهرة علي", "مبروك"],
  ],
  [
    "the exclusions of the last customer",
    { ...composed, compositionStylePrompt: "عود هادئ", compositionNegativeTags: "عود، نساء" },
    ["بدون عود، نساء · عود هادئ · زفة", "مبروك"],
  ],
  ["an unchanged template", ofTemplate, ["شيلة حماسية · زفة", "مبروك"], template.id],
  [
    "a changed template",
    ofTemplate,
    ["بدون metal · Gulf sheilat, layered male voc… · ضبط الأداء: مخصص · زفة", "مبروك"],
  ],
  ["another model", { lyrics: "يا ليل", variety: 2 }, ["ضبط الأداء: مخصص · سهرة علي", "يا ليل"]],
  [
    "settings that were moved back to their defaults",
    { ...composed, compositionStyleWeight: 0.7, compositionWeirdnessConstraint: 0.3 },
    ["زفة", "مبروك"],
  ],
])("the order shows %s", (_, entered, texts, styleId = "") => {
  expect(shown(entered, styleId)).toEqual(texts);
});

// After the upload the request may refer to an order instead of a file. `describeSong` treats
// `fileName` and `sourceOrderId` alike, so the description doesn't change.
test("a recording is the same when it is picked again after its upload", () => {
  const entered = { lyrics: "يا ليل" };
  expect(described(entered, "", adoptedUpload(audio, "order-1"))).toEqual(described(entered));
});

// The instrumental case matters because a style is described differently when there are no lyrics.
test.each([{}, { compositionMode: "instrumental" } as const])(
  "a song of a template is recognised after a restart, which only leaves the typed texts in the form: %j",
  (entered) => {
    // With the id, the template's name replaces its style, exclusions and weight. With an empty
    // id, these are described one by one, and the two must still look the same.
    const orderOf = (styleId: string) => summaryOf({ ...ofTemplate, ...entered }, styleId);
    expect(looksSame(orderOf(""), orderOf(template.id))).toBe(true);
  },
);

test("songs are told apart by the end of long styles and exclusions", () => {
  // Both texts begin alike and differ only in their last words, so shortening them at the end
  // would hide the difference.
  const songOf = (singers: string, excluded: string) =>
    summaryOf({
      ...composed,
      compositionStylePrompt: `إيقاع يمني هادئ مع عود وكمان وأصوات ${singers}`,
      compositionNegativeTags: `طبول قوية، غيتار كهربائي، مؤثرات، ${excluded}`,
    });
  // The two words are swapped between the songs, so each has to be found in its own field.
  const songs = [songOf("رجال", "نساء"), songOf("نساء", "رجال")] as const;
  expect(isSameOrder(...songs)).toBe(false);
  expect(songs.map((song) => plain(toldApart(song, songs).what))).toEqual([
    "أغنية «زفة» (بدون …نساء، إيقاع …رجال)",
    "أغنية «زفة» (بدون …رجال، إيقاع …نساء)",
  ]);
});
