/*
 * Checks the filters against a fixed moment and the start of "today" against the server's clock.
 */
import { normalizeServerOperation } from "../../../services/operations/ledger";
import { noteServerDate } from "../../../services/serverClock";
import { filterOperations, INITIAL_FILTERS, rangeStart, type OperationFilters } from "./operationFilters";

const today = new Date("2025-03-10T15:00+03:00");
/** By Yemen's clock. */
const at = (day: number, hour = 0, minute = 0) => Date.UTC(2025, 2, day, hour - 3, minute);

/**
 * The times sit on both sides of a limit: 7 days counted back from 10 March begin on 4 March at
 * 00:00, so 3 March 23:59 is out.
 */
const operations = [
  { uid: "now", ts: at(10, 14), category: "virtual_number", status: "review", target: "NETFLIX" },
  { uid: "midnight", ts: at(10), category: "deposit", kind: "credit", public_reference: "8123456789" },
  { uid: "yesterday", ts: at(9, 23, 59), category: "telecom", target: "771234567", ref: "INTERNAL-5" },
  { uid: "six days ago", ts: at(4), status: "success" },
  { uid: "a week ago", ts: at(3, 23, 59) },
].map(normalizeServerOperation);

// Changes apply on top of the initial filters, so a row without a range searches today only. The
// last row shows that the internal ref is not searchable.
it.each<[Partial<OperationFilters>, string[]]>([
  [{}, ["now", "midnight"]],
  [{ range: "7days" }, ["now", "midnight", "yesterday", "six days ago"]],
  [{ range: "all", status: "success" }, ["six days ago"]],
  [{ status: "review", category: "virtual_numbers" }, ["now"]],
  [{ category: "wallet" }, ["midnight"]],
  [{ search: " netflix " }, ["now"]],
  [{ range: "all", search: "+967 771 234 567" }, ["yesterday"]],
  [{ range: "all", search: "٧٧١ ٢٣٤" }, ["yesterday"]],
  [{ search: "812345" }, ["midnight"]],
  [{ search: "إضافة إلى" }, ["midnight"]],
  [{ search: "الرصيد إضافة" }, ["midnight"]],
  [{ range: "all", search: "internal" }, []],
])("finds the operations that match %j", (change, uids) => {
  const found = filterOperations(operations, { ...INITIAL_FILTERS, ...change }, today);
  expect(found.map(({ uid }) => uid)).toEqual(uids);
});

it("shows the evening's operations if the phone's clock is already past midnight", () => {
  jest.useFakeTimers({ now: at(11, 0, 10) });
  // The server says 23:40 on the 10th while the phone says 00:10 on the 11th; the day must follow
  // the server.
  noteServerDate(new Date(at(10, 23, 40)).toUTCString());
  expect(rangeStart("today")).toBe(at(10));
  jest.useRealTimers();
});
