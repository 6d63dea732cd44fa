/** Names an order, so that the server can tell a repeat from a second one. */
export function createSmmRequestId(): string {
  return `smm-order-${Date.now()}-${Math.random().toString(36).slice(2, 12)}`;
}
