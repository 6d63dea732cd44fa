/*
 * Accepts a request only if its body hash, HMAC signature, timestamp and nonce all hold; otherwise
 * throws a refusal whose code names the first check that failed.
 */
import { createHash, createHmac } from "node:crypto";
import type { Incoming } from "./incoming";
import { refuse } from "./replies";

/**
 * The clocks of phones can be wrong by hours or days. A replay is detected by its nonce, which is stored until the
 * server ends.
 */
const CLOCK_TOLERANCE_MS = 3 * 24 * 60 * 60 * 1000;

const usedNonces = new Set<string>();

export function checkSignature(request: Incoming, key: string) {
  const { method, path, bodyText, header } = request;
  const bodyHash = createHash("sha256").update(bodyText, "utf8").digest("hex");
  const nonce = header("x-nonce");
  const timestamp = header("x-timestamp");
  // The client must join the same five values in this order, or its signature won't match.
  const signed = [method, path, bodyHash, timestamp, nonce].join("\n");

  if (!key || !nonce || !header("x-client-id")) refuseSignature("SIGNATURE_MISSING", "الطلب غير موقّع.");
  if (header("x-body-hash") !== bodyHash) refuseSignature("BODY_CHANGED", "تغيّر محتوى الطلب في الطريق.");
  if (header("x-signature") !== createHmac("sha256", key).update(signed).digest("hex")) {
    refuseSignature("SIGNATURE_INVALID", "توقيع الطلب غير صحيح.");
  }
  // The comparison is negated so that an unreadable timestamp is refused too: it becomes NaN,
  // which is never less than the limit.
  if (!(Math.abs(Date.now() - Number(timestamp)) < CLOCK_TOLERANCE_MS)) {
    refuseSignature("CLOCK_OFF", "وقت الهاتف غير صحيح. اضبط التاريخ والوقت ثم أعد المحاولة.");
  }
  if (usedNonces.has(nonce)) refuseSignature("NONCE_USED", "وصل هذا الطلب من قبل.");
  // Stored last, so a request refused above doesn't use up its nonce.
  usedNonces.add(nonce);
}

function refuseSignature(code: string, error: string): never {
  refuse(error, { RC: 40, code }, 403);
}
