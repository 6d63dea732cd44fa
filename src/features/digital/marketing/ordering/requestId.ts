/** A new idempotency key, by which the server recognises a repeated order. */
export function createSmmRequestId(): string {
  return `smm-order-${Date.now()}-${Math.random().toString(36).slice(2, 12)}`;
}
