/*
 * Checks how server rows become records: times, phones, alternative field names, status words and
 * routes. Two of the tests also feed a result back in, directly or through its stored row, and
 * expect an equal record.
 */
import { normalizeServerOperation, normalizeStatus, serverRowOf } from "./record";
import { rememberRoute } from "./routes";

/**
 * Months count from zero here, so this is 4 March 2025, 21:05:09 UTC.
 */
const moment = Date.UTC(2025, 2, 4, 21, 5, 9);

// A time without a zone is read as UTC, and digits beyond the milliseconds are dropped: ".123456"
// adds 123. Five past midnight at +03:00 is still the evening before in UTC.
it.each([
  ["2025-03-04 21:05:09", moment],
  ["2025-03-04 21:05:09.250", moment + 250],
  ["2025-03-04T21:05:09.123456", moment + 123],
  ["2025-03-05 00:05:09+03:00", moment],
  ["2025-03-04T21:05:09Z", moment],
  [moment, moment],
])("reads the server's time %s", (ts, expected) => {
  expect(normalizeServerOperation({ ts }).timestamp).toBe(expected);
});

// A telecom number is cut to its last nine digits, a player's name is kept whole, and a wallet's
// target is a name, so it gives no phone.
it.each([
  ["telecom", "+967 771 234 567", "771234567"],
  ["games", "Player 12", "Player 12"],
  ["wallet", "محل النور", ""],
])("gives a %s operation its phone and keeps the target", (category, target, phone) => {
  expect(normalizeServerOperation({ category, target })).toMatchObject({ target, phone });
});

// The zero in `amount_yer` must win over the 5 in `amount`, as zero is a real amount. The
// reference has ten digits and starts with 8, so it also serves as the public one.
it("reads a value under each name that the server uses for it", () => {
  const record = normalizeServerOperation({
    id: 7,
    ref: "##8123456789",
    created_at: "2025-03-04 21:05:09",
    kind: " Refund ",
    status: "approved",
    amount_yer: 0,
    amount: 5,
    balanceAfter: 120,
    serviceName: " باقة ",
    offerId: "A1",
  });
  expect(record).toMatchObject({
    id: "7",
    ref: "8123456789",
    operationRef: "8123456789",
    receiptNo: "8123456789",
    date: "2025-03-04 21:05:09",
    kind: "refund",
    type: "استرجاع إلى الرصيد",
    category: "other",
    status: "success",
    rawStatus: "approved",
    amount: 0,
    balance_after: 120,
    title: "باقة",
    offerId: "A1",
  });
  expect(normalizeServerOperation(record)).toEqual(record);
});

// Each row puts a different rule of the stored form at risk: a public reference found under
// another field or differing from `ref`, a balance of zero, a provider's status that differs from
// the row's own, and extra fields such as `offerId`.
it.each([
  { uid: "op-1", ref: "7318000037", public_reference: "7318000037", ts: "2025-03-04 21:05:09" },
  { id: 7, timestamp: moment, status: "review", operationRef: "#8123456789", ref: "A1", route: "north" },
  {
    uid: "b",
    ts: moment,
    category: "wallet",
    target: "محل النور",
    amount: 5,
    balanceAfter: 0,
    kind: "refund",
  },
  {
    uid: "c",
    ts: moment,
    status: "pending",
    remoteStatus: "success",
    checkedAt: 5,
    statusSource: "provider",
  },
  { uid: "d", ts: moment, category: "telecom", phone: "+967 771 234 567", pkgName: "باقة", offerId: "A1" },
])("a record that is read back from its stored row is unchanged: %j", (row) => {
  const record = normalizeServerOperation(row);
  expect(normalizeServerOperation(JSON.parse(JSON.stringify(serverRowOf(record))))).toEqual(record);
});

it("an unknown status word counts as pending, never as success", () => {
  expect([" Completed", "canceled", "needs_owner_review", "HTTP 500", ""].map(normalizeStatus)).toEqual([
    "success",
    "cancelled",
    "review",
    "pending",
    "pending",
  ]);
});

// The known routes are shared by the whole module, so the second row needs a reference of its own.
// Its "east" isn't a route and counts as none.
it("a row without a route gets the one that is known for its reference", () => {
  rememberRoute("N77", "north");
  expect(normalizeServerOperation({ ref: "N77" })).toMatchObject({ route: "north", routeKnown: true });
  expect(normalizeServerOperation({ ref: "N78", route: "east" })).toMatchObject({
    route: "",
    routeKnown: false,
  });
});
