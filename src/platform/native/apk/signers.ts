import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex } from "@noble/hashes/utils.js";
import type { ApkLayout } from "./archive";
import { readExactly, viewOf, type ApkFile } from "./apkFile";

export interface ApkSigner {
  /** SHA-256 of the certificate, in hexadecimal. */
  fingerprint: string;
  /** The digests of the APK's contents. */
  digests: { algorithm: number; digest: Uint8Array }[];
}

/** The ids of signature schemes 2, 3 and 3.1. The part that is read here is the same in all three. */
const SCHEMES: readonly number[] = [0x7109871a, 0xf05368c0, 0x1b93ad61];

/** The signers that the APK names. Only Android verifies that the signatures are theirs. */
export function readSigners(file: ApkFile, { signatures, directory }: ApkLayout): ApkSigner[] {
  const block = readExactly(file, signatures, directory - signatures);
  const view = viewOf(block);
  const signers: ApkSigner[] = [];
  // The block begins with its length (8 bytes), and ends with the same length and a mark of 16 bytes.
  for (let at = 8; at < block.length - 24;) {
    const length = view.getUint32(at, true);
    if (SCHEMES.includes(view.getUint32(at + 8, true))) {
      const [all] = parts(block.subarray(at + 12, at + 8 + length));
      signers.push(...[...parts(all)].map(readSigner));
    }
    at += 8 + length;
  }
  if (!signers.length) throw new Error("The APK names no signer.");
  return signers;
}

function readSigner(signer: Uint8Array): ApkSigner {
  const [signed] = parts(signer);
  const [digests, certificates] = parts(signed);
  const [certificate] = parts(certificates);
  if (!certificate) throw new Error("The signer has no certificate.");
  return {
    fingerprint: bytesToHex(sha256(certificate)),
    digests: [...parts(digests)].map((entry) => {
      const [digest = new Uint8Array()] = parts(entry.subarray(4));
      return { algorithm: viewOf(entry).getUint32(0, true), digest };
    }),
  };
}

/** Each part follows its length. Reads only as many as the caller takes, as other data may come after them. */
function* parts(bytes: Uint8Array = new Uint8Array()): Generator<Uint8Array, void> {
  const view = viewOf(bytes);
  for (let at = 0; at < bytes.length;) {
    const end = at + 4 + view.getUint32(at, true);
    if (end > bytes.length) throw new Error("A part of the signature is cut off.");
    yield bytes.subarray(at + 4, end);
    at = end;
  }
}
