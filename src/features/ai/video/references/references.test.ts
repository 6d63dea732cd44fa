/*
 * Tests saving and deleting references against a real library and real files in the cache folder.
 * Each test opens a library under its own account name, so records and copies don't mix.
 */
import { cacheFolder, fileInfo, writeText } from "../../../../platform/files";
import { createAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import type { PickedImage } from "../../shared/pickedImage";
import { addReference, deleteReference } from "./useAiVideoReferenceLibrary";

const picture = (name: string): PickedImage => ({
  uri: cacheFolder + name,
  fileName: name,
  mimeType: "image/png",
  width: 4,
  height: 3,
  fileSize: 7,
});

/**
 * Collects the close function of each opened library. The hook below empties the list with splice,
 * so none is closed twice.
 */
const closes: (() => void)[] = [];
afterEach(() => closes.splice(0).forEach((close) => close()));

function openLibrary(account: string) {
  const library = createAiResultLibrary(`account:${account}`, "video-reference");
  closes.push(library.open());
  // addReference and deleteReference take items as a plain value, so current() reads the snapshot
  // anew for each call, as a new render would.
  return { ...library, current: () => ({ ...library, items: library.snapshot().items }) };
}

test("a reference has its own copies, which are deleted with it", async () => {
  const library = openLibrary("references");
  const original = picture("perfume.png");
  // The seven letters written here give the size of 7 that is expected of the copy below.
  await writeText(original.uri, "picture");
  const { id, images } = await addReference(library.current(), " عطر ", [original]);
  const copy = images[0]?.uri ?? "";
  expect(copy).toMatch(/\/video-reference\/reference_.*\.png$/);
  expect(await fileInfo(copy)).toMatchObject({ exists: true, size: 7 });

  // Puts the user's own picture into the record next to the copy. Deletion must then tell them
  // apart by folder: the copy goes and the original stays.
  await library.remember({ id, images: [...images, original] });
  await deleteReference(library.current(), id);
  expect(library.snapshot().items).toEqual([]);
  expect(await fileInfo(copy)).toMatchObject({ exists: false });
  expect(await fileInfo(original.uri)).toMatchObject({ exists: true });
});

test("a reference that can't be saved completely leaves no files", async () => {
  const library = openLibrary("broken-references");
  const first = picture("first.png");
  // Just the first of the two pictures exists, so one copy succeeds before the second one fails.
  await writeText(first.uri, "picture");
  const stored = jest.spyOn(library, "remember");
  await expect(addReference(library.current(), "عطر", [first, picture("gone.png")])).rejects.toThrow();
  expect(stored).not.toHaveBeenCalled();
  expect(library.snapshot().items).toEqual([]);
});

test("a reference needs a name, one to three pictures and a free place", async () => {
  const { current } = openLibrary("limits");
  const one = picture("a.png");
  // Twenty bare ids are enough, as the limit counts items and doesn't look inside them.
  const full = { ...current(), items: Array.from({ length: 20 }, (_, index) => ({ id: String(index) })) };
  await expect(addReference(current(), "  ", [one])).rejects.toThrow("اكتب اسم المرجع.");
  await expect(addReference(current(), "عطر", Array(4).fill(one))).rejects.toThrow(/إلى 3 صور/);
  await expect(addReference(full, "عطر", [one])).rejects.toThrow(/ممتلئة/);
});
