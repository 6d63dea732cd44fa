/*
 * Feeds replies of many shapes to the catalogue reader and checks that a complete catalogue comes
 * out, then checks the built-in style presets. Many expected values are the defaults from the
 * catalogue's own modules, so a changed default has to be changed here, too. The tests share no
 * state.
 */
import { normalizeMusicCoverCatalog } from "./coverCatalog";
import { AI_MUSIC_COVER_STYLE_PRESETS, getStylePresetsForGroup } from "./stylePresets";

const read = normalizeMusicCoverCatalog;

test("the catalogue is found wherever the reply has it", () => {
  const fields = { maxFileBytes: "512", models: ["V6_MINI"], enabled: false };
  const catalog = read({ data: fields });
  expect(catalog).toMatchObject({ maxFileBytes: 512, model: "V6_MINI", enabled: false });
  expect(read({ catalog: fields })).toEqual(catalog);
  expect(read({ data: { catalog: fields } })).toEqual(catalog);
  // A `catalog` that isn't an object doesn't count as a wrapper, so the fields beside it are still
  // read.
  expect(read({ data: { ...fields, catalog: "v2" } })).toEqual(catalog);
});

test("every field has a value, whatever the server sends", () => {
  const catalog = read();
  // `map` also passes an index and the array, which `read` ignores because it takes one parameter.
  expect([null, "text", [], { data: { limits: 5, models: {}, processing: [] } }].map(read)).toEqual(
    Array.from({ length: 4 }, () => catalog),
  );
  expect(catalog).toMatchObject({ enabled: true, models: ["V6"], maxFileBytes: 0, paymentRouting: null });
  expect(catalog.acceptedMimeTypes).toHaveLength(11);
  expect(read({ active: false }).enabled).toBe(false);
  expect(read({ paymentRouting: "POINTS_THEN_WALLET_V1" }).paymentRouting).toBeNull();
});

// Names are compared trimmed and in upper case, so " v6_mini " and "V6_MINI" count once; the
// unknown "V9" is dropped. A default that isn't offered gives way to the first model offered.
// Without a usable list, the wanted model is the only one, or "V6" if that is unknown, too.
test.each([
  [{ models: [" v6_mini ", "V6", "V9", "V6_MINI"], defaultModel: "v6" }, ["V6_MINI", "V6"], "V6"],
  [{ models: ["V6_MINI", "V6"], defaultModel: "V6_WILD" }, ["V6_MINI", "V6"], "V6_MINI"],
  [{ models: ["V6_MINI", "V6"] }, ["V6_MINI", "V6"], "V6"],
  [{ defaultModel: "v6_wild" }, ["V6_WILD"], "V6_WILD"],
  [{ models: [], defaultModel: "", model: "V9" }, ["V6"], "V6"],
])("%j offers %j and chooses %s", (server, models, model) => {
  expect(read(server)).toMatchObject({ models, model, defaultModel: model });
});

// Fractions are rounded down, and 0 or -1 gives the default. Titles and styles may exceed their
// defaults, but 500 for `negativeTagsChars` is cut to 200.
test.each([
  [
    { titleChars: "120.7", styleChars: 4000 },
    { titleChars: 120, styleChars: 4000 },
  ],
  [
    { titleChars: 0, styleChars: -1 },
    { titleChars: 80, styleChars: 1000 },
  ],
  [
    { negativeTagsChars: 500, lyricsChars: 3000.9 },
    { negativeTagsChars: 200, lyricsChars: 3000 },
  ],
  [{ generatedDurationMinSeconds: 30, durationMinSeconds: 20 }, { durationMinSeconds: 30 }],
  [{ durationMinSeconds: 20 }, { durationMinSeconds: 20, durationMaxSeconds: 360 }],
])("the limits %j are %j", (limits, expected) => {
  expect(read({ limits }).limits).toMatchObject(expected);
});

test("limits of the source recording can be in `limits`, too", () => {
  const limits = { maxFileBytes: 1.5, maxDurationSeconds: "x", acceptedMimeTypes: ["audio/wav", "", null] };
  const catalog = { maxFileBytes: 1.5, maxDurationSeconds: 0, acceptedMimeTypes: ["audio/wav"] };
  expect(read({ limits })).toMatchObject(catalog);
  // A value beside `limits` wins even if it is unusable: -5 becomes 0, not the 1.5 from `limits`,
  // and an empty list stays empty.
  expect(read({ limits, maxFileBytes: -5, acceptedMimeTypes: [] })).toMatchObject({
    maxFileBytes: 0,
    acceptedMimeTypes: [],
  });
});

test("a weight out of bounds is replaced by the default", () => {
  // The 1.2 is neither cut to 1 nor replaced by the `styleWeight` next to it, which is only read
  // if `style_weight` is absent. The result is the default, 0.65.
  const { fidelityPresets } = read({
    fidelityPresets: {
      faithful: { audioWeight: 0.333 },
      balanced: { style_weight: 1.2, styleWeight: 0.1 },
      creative: { weirdness_constraint: "0.4" },
    },
  });
  expect(fidelityPresets).toEqual({
    faithful: { audio_weight: 0.33, style_weight: 0.45, weirdness_constraint: 0.15 },
    balanced: { audio_weight: 0.7, style_weight: 0.65, weirdness_constraint: 0.35 },
    creative: { audio_weight: 0.5, style_weight: 0.8, weirdness_constraint: 0.4 },
  });
});

test("composing is only offered with the contract version that the studio knows", () => {
  const understanding = { composition_text: { enabled: true }, composition_text_pro: { enabled: "yes" } };
  const offers = (contractVersion: unknown) =>
    read({ composition: { contractVersion, enabled: true, understanding } }).composition;
  const tiers = (economy: boolean) => ({
    composition_text: { enabled: economy },
    composition_text_pro: { enabled: false },
  });
  expect(offers(1)).toEqual({ enabled: true, understanding: tiers(true) });
  // The version is compared strictly, and a closed composition closes its tiers, whatever they say
  // themselves.
  expect(offers("1")).toEqual({ enabled: false, understanding: tiers(false) });
});

test("only the song tools that the studio knows are offered", () => {
  // Of these 73 entries, the name of 80 characters and the number are dropped first; the other 71
  // are then cut to 64.
  const stemNames = ["a".repeat(80), "b".repeat(79), 5, ...Array.from({ length: 70 }, (_, i) => `s${i}`)];
  const { processing } = read({
    processing: { separationModes: ["split_stem", "split_all"], stemNames, wav: 1, lyricsTiming: true },
  });
  expect(processing).toMatchObject({ separationModes: ["split_stem"], wav: false, lyricsTiming: true });
  expect(processing.stemNames).toHaveLength(64);
  expect(processing.stemNames[0]).toBe("b".repeat(79));
});

test("each style preset has an English text within the server's limit", () => {
  // The first entry is the user's own style, which has no text to check.
  for (const { id, prompt } of AI_MUSIC_COVER_STYLE_PRESETS.slice(1)) {
    const phrases = prompt.split(", ").length;
    const words = prompt.split(" ").length;
    const isSound = /^[A-Z][A-Za-z -]+(, [A-Za-z -]+)+$/.test(prompt) && prompt.length >= 146;
    // The id is in the comparison so that a failure names the preset.
    expect([id, isSound, phrases >= 6 && phrases <= 10, words >= 17 && words <= 32]).toEqual([
      id,
      true,
      true,
      true,
    ]);
  }
});

test("a group lists its styles, but never the user's own one", () => {
  expect(getStylePresetsForGroup("iraq").map(({ title }) => title)).toEqual(["عراقي عصري", "عراقي طربي"]);
  expect(getStylePresetsForGroup("custom")).toEqual([]);
});
