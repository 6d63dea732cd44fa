/*
 * The tests drive the library through the platform's storage: they save styles or write raw text
 * under a key, call the functions and read the result back. Each test gets an account scope of its
 * own, so neither stored data nor state held per scope passes from one test to the next. The calls
 * to the old server library are mocks, which lets a test count requests and make them fail. Error
 * texts are part of what is checked, as the user reads them.
 */
import { storage } from "../../../../platform/storage";
import { ensureCompositionLibrary } from "./oldLibrary";
import { readCompositionLibrary } from "./storedLibrary";
import { compositionStyleName, readStyleItem, type CompositionStyleItem } from "./styleItem";
import {
  compositionLibraryView,
  favoriteCompositionStyle,
  removeCompositionStyle,
  saveCompositionStyle,
} from "./styleLibrary";

/**
 * Written out rather than imported, so that a changed message makes a test fail.
 */
const FULL = "وصلت إلى حد الأنماط المحفوظة. احذف نمطًا قبل إضافة غيره.";
const UNREADABLE = "تعذّر قراءة أنماطك المحفوظة.";

/**
 * Never reset, so the beforeEach below gives every test a new number.
 */
let accounts = 0;
let scope = "";
let key = "";

beforeEach(() => {
  accounts += 1;
  scope = `account:styles-${accounts}`;
  // Must be the key under which the library of this scope is stored, because the tests write and
  // read the raw text there.
  key = `@sarvo_music_composition_library_v1:${scope}`;
});

/**
 * Holds only what a valid snapshot needs. The style text is what makes two snapshots differ.
 */
const snapshot = (style = "Yemeni pop") => ({
  version: 1 as const,
  compilerVersion: "music-v6-composition-1",
  style,
  negativeTags: "",
});
/**
 * The id is also the style text, so items with different ids have different contents and aren't
 * taken for the same style when one is saved.
 */
const item = (id: string, fields: Partial<CompositionStyleItem> = {}) =>
  readStyleItem({ id, version: 1, label: id, snapshot: snapshot(id), ...fields });
const items = (count: number, kind: "local" | "public", from = 0) =>
  Array.from({ length: count }, (_, index) => item(`${kind}_${from + index}`, { scope: kind }));
const store = (library: object) => storage.setItem(key, JSON.stringify(library));
const storedIds = async () => (await readCompositionLibrary(scope)).items.map(({ id }) => id);

test("a style is stored as a copy, with known fields only", () => {
  // One field for each rule: unknown fields and an unknown kind are dropped, a mark other than
  // true counts as false, and the numeric summary becomes the text "5". Settings that aren't given
  // become undefined, which JSON leaves out.
  const given = {
    ...snapshot(),
    kind: "draft",
    warnings: ["x"],
    settings: { variety: 2, speed: 9 },
    summaryAr: 5,
  };
  const kept = readStyleItem({ id: "a-1", version: 3, label: " ", favorite: "yes", snapshot: given });
  expect(kept).toEqual({
    id: "a-1",
    version: 3,
    scope: "local",
    label: "نمطي الموسيقي",
    country: "",
    character: "",
    favorite: false,
    snapshot: { ...snapshot(), settings: { variety: 2 }, summaryAr: "5" },
  });
});

// Each row spoils one field of a valid style, as the fields are spread last. 81 characters are one
// too many for an id, and a brief of 16,000 characters passes the size limit once the rest of the
// snapshot is added.
test.each([
  [{ id: "a".repeat(81) }, "النمط غير صالح للحفظ."],
  [{ id: "a b" }, "النمط غير صالح للحفظ."],
  [{ version: 0 }, "النمط غير صالح للحفظ."],
  [{ snapshot: { ...snapshot(), style: "" } }, "النمط غير صالح للحفظ."],
  [{ snapshot: { ...snapshot(), settings: { variety: 9 } } }, "إعدادات النمط غير صالحة."],
  [{ snapshot: { ...snapshot(), brief: "b".repeat(16_000) } }, "النمط يتجاوز حجم الحفظ المسموح."],
])("a style with %j can't be stored", (fields, problem) => {
  expect(() => readStyleItem({ id: "a", version: 1, snapshot: snapshot(), ...fields })).toThrow(problem);
});

// The second name is one letter over the limit of 30, and the fourth fails for its line break, a
// control character.
test.each([["  "], ["ا".repeat(31)], ["a<b"], ["سطر\nسطر"], [undefined]])("%j isn't a valid name", (name) => {
  expect(() => compositionStyleName(name)).toThrow("أدخل اسمًا للنمط من حرف إلى 30 حرفًا.");
});

test("the same style saved twice gets its second name, and simultaneous changes are all stored", async () => {
  await saveCompositionStyle(scope, { snapshot: snapshot(), label: " الأول " });
  // Both changes start before either has finished. If each worked on the library as it was at the
  // start, the later write would drop the other's result.
  await Promise.all([
    saveCompositionStyle(scope, { snapshot: snapshot(), label: "الثاني" }),
    saveCompositionStyle(scope, { snapshot: snapshot("Adeni"), label: "عدني" }),
  ]);
  const { items: saved } = await readCompositionLibrary(scope);
  // The renamed style keeps its place at the front, which shows that it was changed and not added
  // again.
  expect(saved.map(({ label }) => label)).toEqual(["الثاني", "عدني"]);
  expect(new Set(saved.map(({ id }) => id)).size).toBe(2);
  await expect(saveCompositionStyle("unbound", { snapshot: snapshot(), label: "ا" })).rejects.toThrow(
    "سجل الدخول لحفظ أنماطك على الجهاز.",
  );
});

test("a marked template is stored until it is unmarked, and a marked own style moves to the end", async () => {
  // The theme is a field the library code doesn't know; it has to survive each change.
  await store({ version: 2, items: [item("a"), item("b")], theme: "kept" });
  const template = item("t", { scope: "public" });
  await favoriteCompositionStyle(scope, template);
  // After this the order is b, t, a: the marked style is taken out and put back at the end.
  const library = await favoriteCompositionStyle(scope, item("a"));
  expect(library).toMatchObject({ theme: "kept" });

  const view = (name: Parameters<typeof compositionLibraryView>[2]) =>
    compositionLibraryView(library, [template, item("t", { version: 2 })], name).map(
      ({ id, favorite }) => `${id} ${favorite}`,
    );
  // Version 2 of the template isn't marked, because a mark counts for one version only.
  expect(view("all")).toEqual(["t true", "t false"]);
  expect(view("favorites")).toEqual(["t true", "a true"]);
  expect(view("saved")).toEqual(["b false", "a true"]);

  // The mark is reversed from the item as shown, so it has to be passed here as a favourite to be
  // unmarked.
  await favoriteCompositionStyle(scope, { ...template, favorite: true });
  expect(await storedIds()).toEqual(["b", "a"]);
});

test("nothing can be added to a full library, but everything can be removed", async () => {
  // 50 own styles and 50 templates make 100. Removing one leaves 99, so the next save fits and
  // brings the number back to 100.
  await store({ version: 2, items: [...items(50, "local"), ...items(50, "public")] });
  const save = () => saveCompositionStyle(scope, { snapshot: snapshot(), label: "جديد" });
  await expect(save()).rejects.toThrow(FULL);
  await removeCompositionStyle(scope, item("local_0"));
  expect((await save()).items).toHaveLength(100);

  // 70 own styles are below 100 in total but over the limit for own styles. Such a library can
  // still shrink, here to 69, yet nothing can be added.
  await store({ version: 2, items: items(70, "local") });
  expect((await removeCompositionStyle(scope, item("local_0"))).items).toHaveLength(69);
  await expect(save()).rejects.toThrow(FULL);
});

test.each([
  ["broken", `${UNREADABLE} لم تُحذف بياناتك.`],
  ['{"version":3,"items":[]}', UNREADABLE],
  [JSON.stringify({ version: 2, items: Array(101).fill({}) }), UNREADABLE],
  [" ".repeat(500_001), UNREADABLE],
  ['{"version":2,"items":[{"id":"a"}]}', "النمط غير صالح للحفظ."],
])("a library that can't be read is never overwritten: %#", async (stored, problem) => {
  await storage.setItem(key, stored);
  // An Error object compares the whole message, where a string would also match a part of it. This
  // tells the two messages that begin with UNREADABLE apart.
  await expect(readCompositionLibrary(scope)).rejects.toThrow(new Error(problem));
  await expect(saveCompositionStyle(scope, { snapshot: snapshot(), label: "ا" })).rejects.toThrow(problem);
  // The failed save must leave the stored text exactly as it was, even when it isn't JSON.
  expect(await storage.getItem(key)).toBe(stored);
});

test("in version 1 of the library, only templates are favourites", async () => {
  const favorite = true;
  await store({ version: 1, items: [item("a", { favorite }), item("t", { favorite, scope: "public" })] });
  const library = await readCompositionLibrary(scope);
  expect([library.version, ...library.items.map((style) => style.favorite)]).toEqual([2, false, true]);
});

describe("the styles of the old server library", () => {
  const exportLibrary = jest.fn<Promise<unknown>, []>();
  const retireLibrary = jest.fn<Promise<unknown>, []>();
  // Reads scope at the time of the call, so a test can switch to another account between two
  // moves.
  const move = (isOwner = () => true) =>
    ensureCompositionLibrary(scope, exportLibrary, isOwner, retireLibrary);

  beforeEach(() => {
    exportLibrary.mockReset();
    retireLibrary.mockReset().mockResolvedValue({});
  });

  test("are only deleted there once all of them have been copied to the phone", async () => {
    // One style more than the 50 that fit, so the move can't be completed at first.
    exportLibrary.mockResolvedValue({ items: items(51, "local") });
    expect((await move()).items).toHaveLength(50);
    await removeCompositionStyle(scope, item("local_3"));
    await move();
    // The second move in the same run sends no new request, although a place has become free.
    expect(exportLibrary).toHaveBeenCalledTimes(1);
    expect(retireLibrary).not.toHaveBeenCalled();

    // The next start of the app finds what this one has stored, and hasn't moved anything yet.
    const stored = (await storage.getItem(key)) ?? "";
    scope += "-later";
    key += "-later";
    await storage.setItem(key, stored);
    expect(await move()).toMatchObject({ legacyImported: true, legacyRetired: true });
    expect(retireLibrary).toHaveBeenCalledTimes(1);
    const ids = await storedIds();
    // 50 copied, one removed and the last one added make 50 again. The style that the user removed
    // doesn't come back.
    expect([ids.length, ids.includes("local_3"), ids.at(-1)]).toEqual([50, false, "local_50"]);
  });

  // Only a valid list finishes the move. An empty one leaves nothing to delete, so it counts as
  // retired without a request, while one damaged style keeps the whole move open.
  test.each<[string, boolean, () => Promise<unknown>]>([
    ["an empty list", true, async () => ({ items: [] })],
    ["a reply without a list", false, async () => ({})],
    ["a failure", false, () => Promise.reject(new Error("offline"))],
    ["a damaged style", false, async () => ({ items: [item("a"), { id: "b" }] })],
  ])("after %s, the move is finished: %s", async (_case, isFinished, answer) => {
    exportLibrary.mockImplementation(answer);
    const { legacyImported = false, legacyRetired = false } = await move();
    expect([legacyImported, legacyRetired]).toEqual([isFinished, isFinished]);
    expect(retireLibrary).not.toHaveBeenCalled();
  });

  test("stay there if deleting them fails, or if another account has signed in", async () => {
    exportLibrary.mockResolvedValue({ items: [item("a", { favorite: true })] });
    retireLibrary.mockRejectedValue(new Error("offline"));
    const library = await move();
    // The copy counts as done although the deletion failed. The mark of an own style isn't taken
    // over.
    expect(library).toMatchObject({ items: [{ id: "a", favorite: false }], legacyImported: true });
    expect(library.legacyRetired).toBeUndefined();

    scope = key = "account:other";
    // The first check passes and the later ones fail, as when the account changes during the move.
    // The exported style must not end up in this library.
    const isOwner = jest.fn().mockReturnValueOnce(true).mockReturnValue(false);
    expect((await move(isOwner)).items).toEqual([]);
  });
});
