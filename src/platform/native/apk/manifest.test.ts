/*
 * Overwrites single numbers in the test APK's unpacked manifest and checks that `readManifest`
 * takes the application id only from one clear `package` attribute. The manifest is unpacked by
 * the app's own code, which needs no signatures for this. So the last test can pass an unsigned
 * archive through the same helper to check the size limit.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { zipSync } from "fflate";
import { findDirectory, unpack } from "./archive";
import { readManifest } from "./manifest";

const APK = new Uint8Array(readFileSync(join(__dirname, "test.apk")));
const manifestOf = (apk: Uint8Array) => {
  const file = { size: apk.length, read: (from: number, size: number) => apk.slice(from, from + size) };
  return unpack(file, findDirectory(file), "AndroidManifest.xml");
};

/** The offset of the part before the first element. */
const NAMESPACE = 724;
/** The offset of the manifest's first attribute. Each has five numbers. */
const ATTRIBUTES = 784;
const NO_NAMESPACE = 0xffffffff;
/** Texts by their index: an address, the attribute's name and another text. */
const [ANDROID, PACKAGE, OTHER] = [7, 9, 15];

/** The test APK's manifest with these numbers written over it, by their offset. */
function changedManifest(numbers: Readonly<Record<number, number>>): Uint8Array {
  // Unpacked anew for each call, so no case sees the numbers that another has written.
  const manifest = manifestOf(APK);
  const view = new DataView(manifest.buffer, manifest.byteOffset);
  Object.entries(numbers).forEach(([offset, number]) => view.setUint32(Number(offset), number, true));
  return manifest;
}

/**
 * For index 4, the five fields go to offsets 864, 868, 872, 876 and 880. `readManifest` takes the
 * written text from the third and the compiled value from the fifth.
 */
const withAttribute = (index: number, fields: readonly number[]) =>
  changedManifest(Object.fromEntries(fields.map((field, at) => [ATTRIBUTES + 20 * index + 4 * at, field])));

it("reads the attribute `package` as it was written, like Android, not its compiled value", () => {
  const manifest = withAttribute(4, [NO_NAMESPACE, PACKAGE, 13, 0x3000008, OTHER]);
  expect(readManifest(manifest)).toEqual({ applicationId: "com.sarvo.agent", versionCode: 58 });
});

// The last case turns the chunk at 724 into another list of texts: its first two bytes become 1,
// the kind, and the next two 28, the header size.
it.each([
  ["a second `package`", withAttribute(5, [NO_NAMESPACE, PACKAGE, OTHER, 0x3000008, OTHER])],
  ["an earlier one with a namespace", withAttribute(3, [ANDROID, PACKAGE, OTHER, 0x3000008, OTHER])],
  ["only one with a namespace", withAttribute(4, [ANDROID, PACKAGE, 13, 0x3000008, 13])],
  ["a second list of texts", changedManifest({ [NAMESPACE]: 0x1c0001 })],
])("refuses a manifest in which Android may read another application id: %s", (_what, manifest) => {
  expect(() => readManifest(manifest)).toThrow(/unclear|two lists/);
});

it("unpacks only the first megabyte, as a small APK could exhaust the phone's memory", () => {
  const apk = zipSync({ "AndroidManifest.xml": new Uint8Array(8_000_000) });
  expect(apk.length).toBeLessThan(10_000);
  expect(manifestOf(apk).length).toBe(1024 * 1024);
});
