/*
 * Checks the rules between the catalog and the order: fitting forms, reading prices, validation,
 * request bodies, descriptions and reading replies. Most tests go through stateOf, which changes
 * one tool's form and runs the real readRequestState on the small catalog below. The expected
 * values therefore depend on that catalog's models, durations and prices.
 */
import type { Values } from "../../../../lib/values";
import { normalizeCatalogResponse } from "../catalog/normalizeCatalogResponse";
import {
  getImageRangeText,
  getTemplateImageText,
  getTemplateMaxImages,
  getTemplatePriceValue,
} from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import type { PickedImage } from "../../shared/pickedImage";
import { videoDescription } from "../orders/videoDescription";
import { extractVideoUrl, normalizeVideoState } from "../orders/videoRecords";
import { buildAiVideoCreatePayload, buildAiVideoPreparePayload } from "./payloads";
import { readRequestState, type AiVideoRequestState } from "./requestState";
import { validateAiVideoSubmission } from "./validation";
import { FIRST_FORMS, withEarlierForms, withInputMode, type VideoForm } from "./videoForms";

/**
 * A model with two resolutions. Unless prices are given, it has none, so its price reads as 0.
 */
const moving = (id: string, durations: number[], prices: object = {}) => ({
  id,
  title: "سريع",
  durations,
  resolutions: ["540p", "720p"],
  prices,
});
/**
 * The lists sit two data levels deep here, while later tests pass them at the top; both forms must
 * be read. Prices for veo are nested by resolution, aspect ratio and duration, those of the other
 * models by resolution and duration.
 */
const catalog = normalizeCatalogResponse({
  data: {
    data: {
      text2videoModels: [
        {
          code: "veo",
          durations: [6, 8],
          resolutions: ["1080p"],
          prices: { "1080p": { "9:16": { 6: { saleYER: 900 } } } },
        },
      ],
      img2videoModels: [moving("img2video_a", [3, 5], { "720p": { 5: { price: 400 } } }), moving("b", [9])],
    },
  },
});
/**
 * The empty type and the null size make the request bodies fall back to their defaults.
 */
const picture: PickedImage = {
  uri: "file:///a",
  fileName: "a",
  mimeType: "",
  width: 1,
  height: 1,
  fileSize: null,
};
/**
 * Repeats the same object, which is enough where just the number of pictures matters.
 */
const pictures = (count: number) => Array<PickedImage>(count).fill(picture);

/**
 * Merges the given fields over the first form of one tool and leaves the other tools at their
 * start values. Nothing is selected and no order is open unless chosen says so.
 */
const stateOf = (
  tool: VideoToolId,
  form: Partial<VideoForm>,
  chosen: Partial<AiVideoRequestState> = {},
  offered = catalog,
) =>
  readRequestState(
    offered,
    { ...FIRST_FORMS, [tool]: { ...FIRST_FORMS[tool], ...form } },
    { selectedTemplate: null, selectedReference: null, activeOrder: null, ...chosen },
  );

test("the choices always fit the model that is shown and priced", () => {
  // Neither value is offered: the model id is unknown, and 8 seconds is not among 3 and 5.
  const { forms, prices } = stateOf("img2video", { modelId: "renamed", duration: 8 });
  expect(forms.text2video).toMatchObject({ modelId: "veo", duration: 6, resolution: "1080p" });
  expect(forms.img2video).toMatchObject({ modelId: "img2video_a", duration: 5, resolution: "720p" });
  // The catalog lists no start-end models. This one is derived from img2video_a, with the start of
  // its id replaced, and has the same price of 400 below.
  expect(forms.startend).toMatchObject({ modelId: "startend_a" });
  expect(prices).toMatchObject({ text2video: 900, img2video: 400, startend: 400, reference: 0 });
  // The second model offers 9 seconds only, so the duration follows the model.
  expect(stateOf("img2video", { modelId: "b" }).forms.img2video.duration).toBe(9);
  // An empty catalog must give a price of 0, not an error.
  expect(stateOf("text2video", {}, {}, normalizeCatalogResponse({})).prices.text2video).toBe(0);
});

test("the studio starts with the economical model, wherever the server lists it", () => {
  const listed = normalizeCatalogResponse({
    img2videoModels: [{ id: "img2video_q2_turbo" }, { id: "img2video_q2_pro_fast" }],
  });
  // The economical model is second in the list, so taking the first entry would fail here.
  expect(stateOf("img2video", {}, {}, listed).forms.img2video.modelId).toBe("img2video_q2_pro_fast");
});

test("the first price field that is present counts", () => {
  // The price is a bare number instead of an object with a price field, and so it isn't read.
  const bare = normalizeCatalogResponse({ img2videoModels: [moving("a", [5], { "720p": { 5: 400 } })] });
  expect(stateOf("img2video", {}, {}, bare).prices.img2video).toBe(0);
  // A 0 is present and ends the search, so the 700 after it is not used. In the next line null
  // counts as absent, and the nested text "700" becomes a number.
  expect(getTemplatePriceValue({ price: 0, salePriceYER: 700 })).toBe(0);
  expect(getTemplatePriceValue({ price: null, pricing: { saleYER: "700" } })).toBe(700);
});

test("a template limits the number of pictures", () => {
  expect(getTemplateImageText({})).toBe("صورة واحدة");
  // A maximum below the required number is raised to it, so the range is 2 to 2 and the text names
  // a single number.
  expect(getTemplateImageText({ requiredImages: 2, maxImages: 1 })).toBe("2 صور");
  // The maximum may come under another field name, and a fraction is rounded down.
  expect(getTemplateMaxImages({ minImages: 0, imagesMax: 3.7 })).toBe(3);
  expect(getImageRangeText(1, 3)).toBe("1-3 صور");
});

const reference = { id: "r", name: "عطر", images: pictures(2) };
/**
 * Has a price and takes 1 to 2 pictures, so the template cases below can get past the earlier
 * checks one at a time.
 */
const template = { id: "t", price: 5, requiredImages: 1, maxImages: 2 };

// Each row gives the tool, the expected problem, the form fields and the selections. Several rows
// break more than one rule and so fix the order of the checks: a missing price is reported before
// missing pictures, and those before a missing prompt. The last two differ in the order's url:
// with one it no longer blocks a new order, without one it does.
test.each<[VideoToolId, string, Partial<VideoForm>, Partial<AiVideoRequestState>]>([
  ["text2video", "الوصف مطلوب.", { prompt: "  " }, {}],
  ["text2video", "", { prompt: ` ${"س".repeat(1500)} ` }, {}],
  ["text2video", "الوصف يتجاوز 1500 حرف.", { prompt: "س".repeat(1501) }, {}],
  ["text2video", "تحريك الصورة يحتاج صورة واحدة.", { inputMode: "single", images: pictures(2) }, {}],
  ["text2video", "بداية ونهاية تحتاج صورتين: صورة بداية وصورة نهاية.", { inputMode: "start_end" }, {}],
  ["text2video", "وصف الحركة مطلوب.", { inputMode: "single", images: pictures(1) }, {}],
  ["img2video", "التسعير غير متاح لهذا الخيار.", { duration: 3 }, {}],
  ["img2video", "تحريك الصورة يحتاج صورة واحدة.", { prompt: "س" }, {}],
  ["startend", "وصف الانتقال مطلوب.", { images: pictures(2) }, {}],
  ["reference", "احفظ أو اختر مرجعًا أولًا.", {}, {}],
  ["reference", "التسعير غير متاح لهذا الخيار.", {}, { selectedReference: reference }],
  ["templates", "اختر قالبًا أولًا.", {}, {}],
  ["templates", "التسعير غير متاح لهذا القالب.", {}, { selectedTemplate: {} }],
  ["templates", "هذا القالب يحتاج 1-2 صور.", {}, { selectedTemplate: template }],
  [
    "templates",
    "",
    { images: pictures(1) },
    { selectedTemplate: template, activeOrder: { id: "1", url: "x" } },
  ],
  [
    "templates",
    "يوجد طلب فيديو قيد المتابعة. حدّث الحالة أو انتظر اكتماله.",
    { images: pictures(1) },
    { selectedTemplate: template, activeOrder: { id: "1" } },
  ],
])("%s can't be ordered: %s", (tool, problem, form, chosen) => {
  expect(validateAiVideoSubmission(tool, stateOf(tool, form, chosen))).toBe(problem);
});

test("after the end of the app in the gallery, a video from a photo isn't ordered without one", () => {
  const form: VideoForm = {
    ...FIRST_FORMS.text2video,
    inputMode: "single",
    prompt: "يبتسم",
    images: pictures(1),
  };
  // The trip through JSON turns the form into plain stored data, as after a restart.
  const stored = JSON.parse(JSON.stringify({ text2video: form })) as Values;
  // The prompt and the input mode come back but the picture doesn't, so validation asks for one
  // again.
  const { text2video } = withEarlierForms(FIRST_FORMS, stored);
  expect(text2video.prompt).toBe("يبتسم");
  expect(validateAiVideoSubmission("text2video", stateOf("text2video", text2video))).toBe(
    "تحريك الصورة يحتاج صورة واحدة.",
  );
  // Once something has been typed since the start, the stored forms must not overwrite it.
  const typedSince = { ...FIRST_FORMS, text2video: { ...FIRST_FORMS.text2video, prompt: "بحر" } };
  expect(withEarlierForms(typedSince, stored)).toEqual(typedSince);
});

test("the first request describes the pictures, the order has their upload receipts", () => {
  const transferred = { orderId: "1", uploads: [], frames: [] };
  const described = { mimeType: "image/jpeg", fileSize: null };
  // The spaces around the prompt must be gone in the body. The movement and music come from the
  // first form, the duration and resolution from the fitted model.
  const moved = stateOf("img2video", { prompt: " حركة ", images: pictures(1) });
  expect(buildAiVideoPreparePayload("img2video", moved)).toEqual({
    mode: "vidu_img2video",
    modelId: "img2video_a",
    duration: 5,
    resolution: "720p",
    movementAmplitude: "auto",
    bgm: false,
    prompt: "حركة",
    ...described,
  });
  // The order refers to uploads, so the description of the picture must not be repeated in it.
  expect(buildAiVideoCreatePayload("img2video", moved, transferred)).not.toHaveProperty("mimeType");

  const veo = stateOf("text2video", { inputMode: "start_end", images: pictures(2) });
  expect(buildAiVideoPreparePayload("text2video", veo)).toMatchObject({
    aspectRatio: "same_as_input",
    imageCount: 2,
  });
  // No frames were passed, so the count is 0 although two pictures were picked. The price request
  // above says 2, from the input mode.
  expect(buildAiVideoCreatePayload("text2video", veo, transferred)).toMatchObject({
    frameImages: [],
    imageCount: 0,
  });

  // The form has no pictures of its own; both come from the saved reference.
  const saved = stateOf("reference", {}, { selectedReference: reference });
  expect(buildAiVideoPreparePayload("reference", saved)).toMatchObject({
    referenceName: "عطر",
    imageCount: 2,
    images: [described, described],
  });
  // No picture is picked yet, so the count of 1 is the template's minimum and the list stays
  // empty.
  const chosen = stateOf("templates", { bgm: true }, { selectedTemplate: template });
  expect(buildAiVideoPreparePayload("templates", chosen)).toEqual({
    mode: "vidu_template",
    templateCode: "t",
    bgm: true,
    imageCount: 1,
    images: [],
  });
});

// Each row gives the tool, the form, the number of files, and the expected choices and words. The
// first model has no title in the catalog, so a general name appears. Movement is listed when set
// to "large", but the "auto" of the img2video row is not.
test.each<[VideoToolId, Partial<VideoForm>, fileCount: number, choices: string[], words: string[]]>([
  ["text2video", { prompt: " بحر " }, 0, ["نموذج فيديو", "6 ث", "1080p", "عمودي 9:16"], ["بحر"]],
  ["img2video", { prompt: "ترقص", images: pictures(1) }, 1, ["سريع", "5 ث"], ["ترقص"]],
  [
    "reference",
    { prompt: "على الطاولة", movement: "large", bgm: true },
    2,
    ["موسيقى خلفية", "حركة: قوي", "ثبات اقتصادي ⚡", "5 ث"],
    ["عطر", "على الطاولة"],
  ],
  // A template takes no words, so those of another video must not be shown.
  ["templates", { prompt: "ترقص", images: pictures(1) }, 1, [], ["لقاء"]],
])("a video of %s is described by what is sent", (tool, form, fileCount, choices, words) => {
  // A reference and a template are selected in every row, so each description must pick just what
  // its own tool sends.
  const chosen = { selectedReference: reference, selectedTemplate: { ...template, title: "لقاء" } };
  const { files, ...described } = videoDescription(tool, stateOf(tool, form, chosen));
  expect([described, files.length]).toEqual([{ choices, words }, fileCount]);
});

// Starts from two pictures: "single" leaves one and "text" leaves none, so no unused picture stays
// in the form.
test("another input mode keeps only the pictures that it uses", () => {
  const form: VideoForm = { ...FIRST_FORMS.text2video, inputMode: "start_end", images: pictures(2) };
  expect(withInputMode(form, "single").images).toHaveLength(1);
  expect(withInputMode(form, "text").images).toHaveLength(0);
});

test("orders are read from replies of every shape", () => {
  // The blank videoUrl must not end the search; the address is found one level deeper, under
  // another spelling.
  expect(extractVideoUrl({ data: { videoUrl: " ", result: { video_url: "a" } } })).toBe("a");
  expect(extractVideoUrl({ creation: { url: "b" } })).toBe("b");
  expect(extractVideoUrl(null)).toBe("");
  // The state is trimmed and matched without regard to case before it is translated.
  expect(normalizeVideoState({ state: "Processing " })).toBe("قيد المعالجة");
  // A state without a translation is returned as it came.
  expect(normalizeVideoState({ status: "cancelled" })).toBe("cancelled");
  // A plain object inherits a property of this name, so a careless lookup of the translation would
  // return a function instead of the text.
  expect(normalizeVideoState({ status: "constructor" })).toBe("constructor");
});
