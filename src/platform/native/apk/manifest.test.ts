import { readFileSync } from "node:fs";
import { join } from "node:path";
import { findDirectory, unpack } from "./archive";
import { readManifest } from "./manifest";

const APK = new Uint8Array(readFileSync(join(__dirname, "test.apk")));
const FILE = { size: APK.length, read: (from: number, size: number) => APK.slice(from, from + size) };

/** The offset of the manifest's first attribute. Each has five numbers. */
const ATTRIBUTES = 784;
const NO_NAMESPACE = 0xffffffff;
/** Texts by their index: an address, the attribute's name and another text. */
const [ANDROID, PACKAGE, OTHER] = [7, 9, 15];

it.each([
  ["a later one", 5, [NO_NAMESPACE, PACKAGE, OTHER, 0x3000008, OTHER]],
  ["an earlier one with a namespace", 3, [ANDROID, PACKAGE, OTHER, 0x3000008, OTHER]],
  ["a later one with a namespace", 6, [ANDROID, PACKAGE, OTHER, 0x3000008, OTHER]],
  ["its own compiled value", 4, [NO_NAMESPACE, PACKAGE, 13, 0x3000008, OTHER]],
])("reads the same attribute `package` as Android, not %s", (_what, attribute, fields) => {
  const manifest = unpack(FILE, findDirectory(FILE), "AndroidManifest.xml");
  const view = new DataView(manifest.buffer, manifest.byteOffset);
  fields.forEach((field, index) => view.setUint32(ATTRIBUTES + 20 * attribute + 4 * index, field, true));
  expect(readManifest(manifest)).toEqual({ applicationId: "com.sarvo.agent", versionCode: 58 });
});
