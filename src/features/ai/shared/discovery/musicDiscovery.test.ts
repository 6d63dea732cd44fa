/*
 * Exercises the cache of discovery replies and the points balance kept beside it, using a mocked
 * loader instead of the network. The module's state outlives a single test, so a new account scope
 * is made before each one. Several tests hold a reply back with openLoad, change something in the
 * meantime and then let it arrive, because the order of request, change and reply decides what may
 * be stored.
 */
import { notifyOperationsMutationFromResponse } from "../../../../services/operations/mutations";
import type { ReplyEnvelope } from "../../../../services/replies";
import { clearAuthSessionAsync } from "../../../../services/session/secureSession";
import {
  invalidateMusicDiscovery,
  isMusicDiscoveryFresh,
  loadMusicDiscovery,
  readCachedMusicPointsBalance,
  readMusicDiscovery,
} from "./musicDiscovery";

/**
 * The load rejects with this text both when the loader throws and when the reply is a refusal.
 */
const FAILED = "تعذر تحميل الخدمة. حاول مرة أخرى.";
const MINUTE = 60_000;

let accounts = 0;
let scope = "";
const loader = jest.fn<Promise<ReplyEnvelope>, []>();
const load = (kind: Parameters<typeof loadMusicDiscovery>[1], force = false) =>
  loadMusicDiscovery(scope, kind, loader, { force });
/**
 * An outdated balance reads as null unless allowStale is set.
 */
const balance = (allowStale = false) => readCachedMusicPointsBalance(scope, { allowStale });
/**
 * Reports a successful operation, which makes balances known so far out of date.
 */
const moveMoney = () => notifyOperationsMutationFromResponse("/api/smm/order", { RC: 1 });

/** Answers the running load when the test says so. */
function openLoad(kind: Parameters<typeof load>[0]) {
  // The promise's executor runs at once, so the real resolver has replaced this placeholder before
  // the return.
  let answer = (_reply: ReplyEnvelope) => {};
  loader.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  return { answer, loaded: load(kind) };
}

beforeEach(() => {
  // A new number gives an unused scope, so entries cached by earlier tests can't answer.
  accounts += 1;
  scope = `account:${accounts}:region:south`;
  // The default reply counts as a success through RC 1 although its success field is false.
  loader.mockReset().mockResolvedValue({ success: false, RC: 1, balance: 120 });
});

test("rejects unknown kinds, and loads without an account", async () => {
  const refusal = "تعذر تحديد حساب الخدمة.";
  await expect(loadMusicDiscovery("unbound", "points", loader)).rejects.toThrow(refusal);
  await expect(load("covers" as "cover")).rejects.toThrow(refusal);
  expect(loader).not.toHaveBeenCalled();
});

test("a running load is shared, and later requests are answered from the cache unless forced", async () => {
  // Even the forced request joins the load that is already running, so the loader is called once
  // for the three.
  const [first, ...others] = await Promise.all([load("cover"), load("cover"), load("cover", true)]);
  expect(others).toEqual([first, first]);
  expect(await load("cover")).toBe(first);
  expect(loader).toHaveBeenCalledTimes(1);

  // Neither a thrown error nor a refusal with RC 0 may replace the reply that is already stored.
  loader.mockRejectedValueOnce(new Error("no module"));
  await expect(load("cover", true)).rejects.toThrow(FAILED);
  loader.mockResolvedValueOnce({ success: false, RC: 0 });
  await expect(load("cover", true)).rejects.toThrow(FAILED);
  expect(readMusicDiscovery(scope, "cover")).toBe(first);
});

test("an operation makes the balance and the points catalogue out of date", async () => {
  await load("points");
  const isFresh = (age: number, now?: number) => isMusicDiscoveryFresh(scope, "points", age, now);
  // A maximum age of 0 or NaN is never fresh, even right after loading.
  expect([balance(), isFresh(5 * MINUTE), isFresh(0), isFresh(NaN)]).toEqual([120, true, false, false]);
  expect(isFresh(MINUTE, Date.now() + MINUTE)).toBe(false);
  // A clock set back puts the load in the future, which doesn't count as fresh either.
  expect(isFresh(MINUTE, Date.now() - MINUTE)).toBe(false);

  moveMoney();
  expect([balance(), balance(true), isFresh(5 * MINUTE)]).toEqual([null, 120, false]);
});

test("a balance that was requested before an operation is ignored", async () => {
  const { answer, loaded } = openLoad("points");
  // The operation falls between request and reply, so the 7 may predate it. The reply is stored,
  // but its balance isn't taken even as a stale one.
  moveMoney();
  answer({ success: true, balance: 7 });
  await loaded;
  expect([balance(true), isMusicDiscoveryFresh(scope, "points", MINUTE)]).toEqual([null, false]);
  expect(readMusicDiscovery(scope, "points")).toMatchObject({ balance: 7 });
});

// A whole number replaces the 120 from the points catalogue; a fraction, a negative number or a
// string leaves it alone.
test.each([
  [50, 50],
  [12.5, 120],
  [-1, 120],
  ["50", 120],
])("the cover catalogue's balance of %j leaves one of %i", async (pointsBalance, expected) => {
  await load("points");
  loader.mockResolvedValue({ success: true, data: { pointsBalance } });
  await load("cover");
  expect(balance()).toBe(expected);
});

test("a reply isn't stored if its entry was deleted during the load", async () => {
  const { answer, loaded } = openLoad("cover-history");
  // Deleting the entry detaches the running load, so the next request calls the loader again. The
  // late reply still reaches its own caller but must not overwrite the newer entry.
  invalidateMusicDiscovery(scope, "cover-history");
  await load("cover-history");
  answer({ success: true, items: ["old"] });
  expect(await loaded).toMatchObject({ items: ["old"] });
  expect(readMusicDiscovery(scope, "cover-history")).toMatchObject({ balance: 120 });
});

test("deleting a catalogue makes the balance out of date, deleting a list doesn't", async () => {
  await load("points");
  // Neither another account's catalogue nor this account's history list touches the balance.
  invalidateMusicDiscovery("account:other", "points");
  invalidateMusicDiscovery(scope, "cover-history");
  expect(balance()).toBe(120);
  invalidateMusicDiscovery(scope, "cover");
  expect([balance(), balance(true)]).toEqual([null, 120]);
});

test("a sign-out deletes everything except the old balance, which only the same account gets back", async () => {
  await load("points");
  const { answer, loaded } = openLoad("cover");
  await clearAuthSessionAsync();
  // This reply arrives after the sign-out, so neither its catalogue nor its 9 may be stored.
  answer({ success: true, pointsBalance: 9 });
  await loaded;
  expect([readMusicDiscovery(scope, "points"), readMusicDiscovery(scope, "cover")]).toEqual([null, null]);
  expect([balance(), balance(true)]).toEqual([null, 120]);

  // The read itself matters: using another account's scope drops the kept balance, so the first
  // account no longer finds it.
  readMusicDiscovery("account:other", "points");
  expect(balance(true)).toBeNull();
});
