import { text } from "../../lib/text";
import { generateSecureRandomHexAsync } from "../session/secureSessionBridge";

/** A new `client_trx_id`. It is the idempotency key, by which the server recognises a repeated request. */
export async function generateRequestId(): Promise<string> {
  try {
    return `req-${Date.now()}-${await generateSecureRandomHexAsync(16)}`;
  } catch {
    return `req-${Date.now()}-dev-${randomHex()}${randomHex()}`;
  }
}

function randomHex(): string {
  return Math.random().toString(16).slice(2, 10);
}

/** A copy of the body with a `client_trx_id`: the caller's own, else a new one. */
export async function withRequestId(body: object): Promise<Record<string, unknown>> {
  const given = (body as Record<string, unknown>).client_trx_id;
  return { ...body, client_trx_id: text(given) ? given : await generateRequestId() };
}
