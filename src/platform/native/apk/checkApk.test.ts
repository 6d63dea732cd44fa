/*
 * Runs `checkApk` on a real signed APK held in memory, on damaged copies of it and on data that is
 * no APK. The default installed app is one version behind the APK, so each case of the first table
 * changes at most one field. In the damaged copies, the place of the flipped bit decides which
 * step fails and so which code is returned.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { checkApk, type InstalledApp } from "./checkApk";

/** Its manifest has com.sarvo.agent and version code 58. It was signed by `apksigner` with a key that was deleted. */
const APK = new Uint8Array(readFileSync(join(__dirname, "test.apk")));
const SIGNER = "aa16008736cad75296a6bd8d0cbbd8db747939e329640608bd697ed2c7f86b58";
const INSTALLED = { applicationId: "com.sarvo.agent", versionCode: 57, signerFingerprint: SIGNER };

const check = (bytes: Uint8Array<ArrayBuffer>, installed: Partial<InstalledApp> = {}) =>
  checkApk(
    { size: bytes.length, read: (offset, length) => bytes.slice(offset, offset + length) },
    { ...INSTALLED, ...installed },
  );

const indexOf = (text: string) => Buffer.from(APK).indexOf(text);

/**
 * Flipping the lowest bit changes the byte whatever it was. The copy keeps `APK` whole for the
 * other cases.
 */
function damagedAt(offset: number) {
  const bytes = APK.slice();
  bytes[offset] = Number(bytes[offset]) ^ 1;
  return bytes;
}

beforeEach(() => jest.spyOn(console, "warn").mockImplementation());
afterEach(() => jest.restoreAllMocks());

it.each<[string, Partial<InstalledApp>, object]>([
  ["the app's next version", {}, { validForInstall: true, code: "valid", signatureMatches: true }],
  ["one whose signer can't be compared", { signerFingerprint: "" }, { validForInstall: true }],
  ["another app", { applicationId: "com.sarvo.agent.dev" }, { code: "package_mismatch" }],
  ["one of another signer", { signerFingerprint: SIGNER.replace("a", "b") }, { code: "signature_mismatch" }],
  ["the installed version", { versionCode: 58 }, { code: "version_not_newer" }],
])("recognises %s", async (_what, installed, expected) => {
  // Refusals have the version code too, as it is read before the comparisons.
  const found = { validForInstall: false, versionCode: 58, archiveSignerCount: 1, fileSize: APK.length };
  expect(await check(APK, installed)).toMatchObject({ ...found, ...expected });
});

it("rejects an APK with a second signature of another signer", async () => {
  // One certificate gets another fingerprint while the signed digests stay as they were, so
  // `isIntact` passes and two fingerprints remain.
  const bytes = damagedAt(Buffer.from(APK).lastIndexOf("Sarvo"));
  expect(await check(bytes)).toMatchObject({ code: "signature_mismatch", archiveSignerCount: 2 });
});

// `0x50` is the first byte of the end record's mark, so ten bytes before it is still in the
// directory.
it.each([
  ["an empty file", new Uint8Array(), "apk_incomplete"],
  ["a sign-in page of a Wi-Fi network", new TextEncoder().encode("<html>".repeat(20)), "apk_incomplete"],
  ["a file that was cut off", APK.slice(0, -1), "apk_incomplete"],
  ["a changed byte in its contents", damagedAt(indexOf("AndroidManifest.xml") + 40), "apk_incomplete"],
  ["a changed byte in its directory", damagedAt(APK.lastIndexOf(0x50) - 10), "apk_incomplete"],
  ["no readable signature", damagedAt(indexOf("APK Sig Block 42")), "archive_signature_unreadable"],
])("rejects %s", async (_what, bytes, code) => {
  expect(await check(bytes)).toMatchObject({ validForInstall: false, code });
});
