import { bytesToHex } from "@noble/hashes/utils.js";
import { CryptoDigestAlgorithm, digest } from "expo-crypto";
import { sleep } from "../../../lib/sleep";
import { END_DIRECTORY_OFFSET, type ApkLayout } from "./archive";
import { readExactly, viewOf, type ApkFile } from "./apkFile";
import type { ApkSigner } from "./signers";

const { SHA256, SHA512 } = CryptoDigestAlgorithm;

/** The hash function of a digest, by the id of its signature algorithm. */
const HASHES: ReadonlyMap<number, CryptoDigestAlgorithm> = new Map([
  [0x0101, SHA256],
  [0x0102, SHA512],
  [0x0103, SHA256],
  [0x0104, SHA512],
  [0x0201, SHA256],
  [0x0202, SHA512],
  [0x0301, SHA256],
]);

const PIECE_SIZE = 1024 * 1024;
const PIECE_MARK = 0xa5;
const WHOLE_MARK = 0x5a;

/** Whether every byte is still as it was signed. One signer's digest is enough, as all sign the same contents. */
export async function isIntact(file: ApkFile, layout: ApkLayout, signers: ApkSigner[]): Promise<boolean> {
  const signed = signers.flatMap(({ digests }) => digests).find(({ algorithm }) => HASHES.has(algorithm));
  const hash = signed && HASHES.get(signed.algorithm);
  if (!hash) throw new Error("The APK is signed in an unknown way.");

  const pieces: Uint8Array[] = [];
  const add = async (bytes: Uint8Array) => {
    pieces.push(new Uint8Array(await digest(hash, marked(PIECE_MARK, bytes.length, [bytes]))));
    // Hashing blocks the screen. It can be drawn between two pieces.
    await sleep(0);
  };
  const { signatures, directory, end } = layout;
  for (const [start, stop] of [
    [0, signatures],
    [directory, end],
  ] as const) {
    for (let at = start; at < stop; at += PIECE_SIZE) {
      await add(readExactly(file, at, Math.min(PIECE_SIZE, stop - at)));
    }
  }
  // This record was signed before the signatures were inserted: the directory began where they begin now.
  const closing = readExactly(file, end, file.size - end);
  viewOf(closing).setUint32(END_DIRECTORY_OFFSET, signatures, true);
  await add(closing);

  const whole = await digest(hash, marked(WHOLE_MARK, pieces.length, pieces));
  return bytesToHex(new Uint8Array(whole)) === bytesToHex(signed.digest);
}

function marked(mark: number, count: number, pieces: Uint8Array[]): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(5 + pieces.reduce((length, piece) => length + piece.length, 0));
  bytes[0] = mark;
  viewOf(bytes).setUint32(1, count, true);
  let at = 5;
  for (const piece of pieces) {
    bytes.set(piece, at);
    at += piece.length;
  }
  return bytes;
}
