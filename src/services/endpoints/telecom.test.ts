/*
 * Checks how telecom orders are cleaned, what a line query sends, and how policies in replies
 * reach the stored snapshot. Mocked requests return fixed replies, so the tests can look at the
 * arguments sent and at whether the very same reply object comes back.
 */
import type { ReplyEnvelope, RequestOperation } from "../replies";
import { getTelecomPolicySnapshot } from "../telecom/policy";
import { checkTelecomOffer, normalizeTelecomPayload, refreshTelecomPolicy, telecomRecharge } from "./telecom";

const answering = (reply: ReplyEnvelope) =>
  jest.fn<Promise<ReplyEnvelope>, Parameters<RequestOperation>>(async () => reply);

// Each row holds a name, an order and the cleaned fields. In the first, "+967 77 123 4567" gives
// the phone 967771234567 and "Yemen-Mobile" gives ym, while the original fields stay. A route
// counts only in its exact letters, so "North" remains regional, whereas a named settlement mode
// is trimmed and lowercased.
test.each([
  [
    "number and operator from other fields",
    { target_num: "+967 77 123 4567", operator: "Yemen-Mobile", client_trx_id: "req-1" },
    {
      target_num: "+967 77 123 4567",
      operator: "Yemen-Mobile",
      phone: "967771234567",
      network: "ym",
      settlementMode: "regional",
      client_trx_id: "req-1",
    },
  ],
  [
    "operator from the number when its word is unknown",
    { phone: "731234567", network: "other" },
    { phone: "731234567", network: "you", settlementMode: "regional" },
  ],
  [
    "an unknown operator of an unknown number",
    { phone: "991234567", network: "other" },
    { phone: "991234567", network: "other", settlementMode: "regional" },
  ],
  ["the north route", { route: "north", AC: 1, northExchangeRate: 3 }, { settlementMode: "south_to_north" }],
  [
    "a route in other letters",
    { route: "North", north_mode: "true", psi: 1 },
    { settlementMode: "regional" },
  ],
  [
    "a named settlement mode",
    { settlementMode: " SOUTH_to_north ", route: "south" },
    { settlementMode: "south_to_north" },
  ],
])("an order is cleaned: %s", (_case, order, cleaned) => {
  // A copy taken beforehand shows whether cleaning changed the caller's object. The rows leave out
  // `settlement_mode`, which must always equal `settlementMode` and is added in the comparison.
  const before = { ...order };
  expect(normalizeTelecomPayload(order)).toEqual({ ...cleaned, settlement_mode: cleaned.settlementMode });
  expect(order).toEqual(before);
});

// The operator is given as the prefix "77" and must go out as ym, and the number loses its hyphen
// and space.
test("a line query sends the number's digits and the operator's key", async () => {
  const request = answering({ RC: 1 });
  await checkTelecomOffer(request, "77-123 4567", "77");
  expect(request).toHaveBeenCalledWith("/api/telecom/offers", { phone: "771234567", network: "ym" });
});

test("policies and recharge modes from a reply are stored before the reply is returned", async () => {
  await refreshTelecomPolicy(
    answering({ schemaVersion: 2, success: true, revision: 3, networks: { ym: {} } }),
  );
  // Read straight after the await, so the policy must be in place by the time the call returns.
  expect(getTelecomPolicySnapshot()).toMatchObject({ revision: 3, source: "server" });

  const reply = { RC: 1, rechargeModes: [{ key: "recharge_open", label: "رصيد مفتوح" }] };
  const order = { network: "73", phone: "731234567", client_trx_id: "req-1" };
  // The order calls its operator "73", yet the recharge mode must be found under you. `toBe` also
  // shows that the reply is passed on and not rebuilt.
  expect(await telecomRecharge(answering(reply), order)).toBe(reply);
  expect(getTelecomPolicySnapshot().networks.you?.rechargeModes).toHaveLength(1);
});

test("a paid recharge is reported even if its policy can't be stored", async () => {
  const reply = { RC: 1, rechargeModes: [{ key: "dealer_instant", label: "شحن فوري" }] };
  // Makes one write to IndexedDB throw. The recharge has already succeeded by then, so a rejected
  // promise would make a paid order look failed and invite a second payment.
  jest.spyOn(IDBObjectStore.prototype, "put").mockImplementationOnce(() => {
    throw new Error("The disk is full.");
  });
  const order = { network: "you", phone: "731234567", client_trx_id: "req-1" };
  expect(await telecomRecharge(answering(reply), order)).toBe(reply);
});
