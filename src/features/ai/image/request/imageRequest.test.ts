/*
 * Checks the way from loose form values to the request that is sent: family names, picked files,
 * the limits of an order and the fields of the payload. The tests share one picture, normalized
 * from a file entry with a padded address, an empty type and a size of 0.
 */
import { getAiImageVariant, getDefaultVariantForFamily, normalizeAiImageFamily } from "./imageModels";
import { normalizePickedAsset } from "../../shared/pickedImage";
import { buildAiImagePayload, validateAiImageInput } from "./imageRequest";

const picture = normalizePickedAsset({
  uri: " file:///a ",
  name: "محل.PNG",
  mimeType: "",
  size: 0,
  width: 9,
});

// The row "nano_banana_2" shows that a version's id isn't a family name: it ends at the smart
// family, which has no versions. The last check expects an unknown version id to give the same
// result as the default.
test.each([
  [" xAI ", "grok", null],
  ["نانو بنانا", "nano", "nano_banana_2"],
  ["Open AI", "openai", "gpt_image_2_medium"],
  ["nano_banana_2", "smart", null],
  ["", "smart", null],
])("the family %j is %s with the version %s", (name, family, version) => {
  expect(normalizeAiImageFamily(name)).toBe(family);
  expect(getDefaultVariantForFamily(name)).toBe(version);
  expect(getAiImageVariant(name, "unknown")?.id ?? null).toBe(version);
});

test("a picked picture keeps its known properties", () => {
  expect(picture).toEqual({
    uri: "file:///a",
    fileName: "محل.PNG",
    mimeType: "image/png",
    width: 9,
    height: null,
    fileSize: null,
  });
  const unnamed = normalizePickedAsset({ uri: "file:///b", name: " ", mimeType: "", size: 1 });
  expect(unnamed).toMatchObject({
    fileName: expect.stringMatching(/^ai_image_\d+\.jpg$/),
    mimeType: "image/jpeg",
    fileSize: 1,
  });
});

test("an order needs a prompt or a picture, and the prompt has a maximum length", () => {
  // Cases that don't pass a list of pictures have one picture, so a blank prompt is accepted
  // there.
  const problem = (prompt: string, images = [picture]) => validateAiImageInput({ prompt, images });
  expect(problem("  ", [])).toBe("اكتب المطلوب أو أرفق صورة أولًا.");
  expect(problem("  ")).toBe("");
  // With its two spaces this prompt has 1502 characters, but only the 1500 left after trimming
  // count. One letter more is refused, even with a picture.
  expect(problem(` ${"ب".repeat(1500)} `, [])).toBe("");
  expect(problem("ب".repeat(1501))).toBe("الوصف طويل جدًا. الحد 1500 حرف.");
});

test("the request names the version only if there is one, and never a picture's path", () => {
  const order = (familyId: string) => {
    const selectedVariant = getAiImageVariant(familyId, null);
    return buildAiImagePayload({ familyId, selectedVariant, prompt: " محل ", images: [picture] }, "img_1");
  };
  // Removes the address, so that the comparison below fails if the payload contains it.
  const { uri: _uri, ...described } = picture;
  const smart = { prompt: "محل", family: "smart", preferredFamily: "smart", orderId: "img_1" };
  expect(order("smart")).toEqual({ ...smart, imageCount: 1, images: [described] });
  // Six fields that each request has, plus four that name the version. The quality fields are
  // missing, because Nano versions have no quality.
  expect(Object.keys(order("nano"))).toHaveLength(10);
  expect(order("openai")).toMatchObject({ variant: "gpt_image_2_medium", modelQuality: "medium" });
});
