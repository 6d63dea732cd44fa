/*
 * Checks which server replies count as a possible movement of money, and what subscribers then
 * hear. The table passes endpoint and reply pairs to the notifier and checks both its result and
 * the version counter. The second test follows one accepted reply to a listener while another
 * listener throws.
 */
import {
  getOperationsMutationVersion,
  notifyOperationsMutationFromResponse,
  subscribeOperationsMutations,
  type OperationsMutation,
} from "./mutations";

// The endpoint matters as much as the reply: the same network_error counts for a recharge but not
// for a payment status query.
it.each([
  ["/api/telecom/recharge", { success: false, RC: 0, ref: "R1" }, true],
  ["/api/telecom/recharge", { success: false, RC: 0 }, false],
  ["/api/telecom/offers", { success: true, ref: "R1" }, false],
  ["/api/smm/order", { success: "yes", order: { id: 12 } }, true],
  ["/api/smm/order", { success: "yes" }, false],
  ["/api/music/points/status", { success: true, state: "pending" }, false],
  ["/api/music/points/status", { success: true, state: "completed" }, true],
  ["/api/music/composition/check", { success: true, status: "processing" }, false],
  ["/api/music/composition/check", { status: "processing", refunded: true }, true],
  ["/api/payments/mirvalo/status", { success: true, payment: { state: "credited", credited: false } }, false],
  ["/api/payments/mirvalo/status", { success: true, payment: { state: "credited", credited: true } }, true],
  ["/api/telecom/recharge", null, false],
  ["/api/telecom/recharge", { success: false, network_error: true }, true],
  ["/api/payments/mirvalo/status", { success: false, network_error: true }, false],
])("%s with %j may have moved money: %s", (path, reply, expected) => {
  // The counter carries over between rows, so each row measures from its own start: true must add
  // 1, false 0.
  const before = getOperationsMutationVersion();
  expect(notifyOperationsMutationFromResponse(path, reply)).toBe(expected);
  expect(getOperationsMutationVersion()).toBe(before + Number(expected));
});

it("tells its listeners whose operation it was, whatever one of them does", () => {
  jest.spyOn(console, "warn").mockImplementation();
  const heard: OperationsMutation[] = [];
  const stops = [
    subscribeOperationsMutations(() => {
      // This error must reach neither the notifier's caller nor the other listener.
      throw new Error("broken listener");
    }),
    subscribeOperationsMutations((mutation) => heard.push(mutation)),
  ];
  const reply = { RC: 1, route: " North ", target: "+967 771 234 567", quote_id: "q1", orderId: "#55" };
  expect(notifyOperationsMutationFromResponse(" /api/telecom/package ", reply)).toBe(true);
  stops.forEach((stop) => stop());
  // Sent after both unsubscribed, so a second entry in heard would fail the exact array match
  // below.
  notifyOperationsMutationFromResponse("/api/telecom/package", reply);

  expect(heard).toEqual([
    expect.objectContaining({
      endpoint: "/api/telecom/package",
      category: "telecom",
      route: "north",
      phone: "771234567",
      quoteId: "q1",
      operationRef: "55",
    }),
  ]);
});
