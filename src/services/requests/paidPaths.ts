import { asRecord, type Values } from "../../lib/values";

/** Every path on which money moves, and what the rest of the app needs to know about it. */

interface PaidPath {
  /** The category of its operations in the log; empty if the log has none. */
  category: string;
  /** The path carries out an order. The others report the outcome of one. */
  isOrder: boolean;
  /** The server waits for its provider before it replies, so the request gets a longer time-out. */
  isSlow?: boolean;
  /** The reply's reference is copied to all the fields that the screens read. */
  hasReference?: boolean;
  /** A further condition: without it, even a successful reply doesn't mean that money has moved. */
  counts?: (reply: Values) => boolean;
}

const order = (category: string, facts: Partial<PaidPath> = {}): PaidPath => ({
  category,
  isOrder: true,
  ...facts,
});
const outcome = (category: string, counts?: PaidPath["counts"]): PaidPath => ({
  category,
  isOrder: false,
  counts,
});

function isCreditedPayment(reply: Values): boolean {
  const payment = asRecord(reply.payment);
  return payment.state === "credited" && payment.credited === true;
}

const isSettledComposition = ({ status, refunded }: Values) =>
  status === "completed" || status === "failed" || refunded === true;

export const PAID_PATHS: ReadonlyMap<string, PaidPath> = new Map([
  ["/api/telecom/recharge", order("telecom", { isSlow: true, hasReference: true })],
  ["/api/telecom/package", order("telecom", { isSlow: true, hasReference: true })],
  ["/api/customer-transfers/execute", order("wallet", { isSlow: true })],
  ["/api/payments/mirvalo/status", outcome("wallet", isCreditedPayment)],
  ["/api/payments/mirvalo/dismiss", outcome("wallet", isCreditedPayment)],

  ["/api/digital/execute", order("digital", { isSlow: true, hasReference: true })],
  ["/api/ozmostore/execute", order("digital")],
  ["/api/smm/order", order("smm", { isSlow: true, hasReference: true })],
  ["/api/smm/cancel", order("smm", { isSlow: true })],
  ["/api/smm/refill", order("smm", { isSlow: true })],
  ["/api/virtual-numbers/order", order("virtual_number", { isSlow: true })],
  ["/api/virtual-numbers/cancel", order("virtual_number", { isSlow: true })],

  ["/api/crypto/v2/deposit", order("", { isSlow: true })],
  ["/api/crypto/v2/fx/execute", order("crypto", { isSlow: true })],
  ["/api/crypto/v2/send", order("crypto", { isSlow: true })],

  ["/api/images/create", order("ai_image")],
  ["/api/video/create", order("ai_video")],
  ["/api/voice/generate", order("ai_voice")],
  ["/api/music/cover/create", order("ai_music", { hasReference: true })],
  ["/api/music/composition/create", order("ai_music", { hasReference: true })],
  ["/api/music/composition/check", outcome("ai_music", isSettledComposition)],
  ["/api/music/assistant/create", order("ai_music_assistant")],
  ["/api/music/assistant/check", outcome("ai_music_assistant")],
  ["/api/music/points/create", order("ai_music")],
  ["/api/music/points/status", outcome("ai_music", ({ state }) => state === "completed")],
]);
