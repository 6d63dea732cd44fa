/*
 * Checks how one account's gateway calls share, remember and discard replies. All calls go to a
 * single mock whose promises wait in a queue, and `answer` resolves the oldest, so a test decides
 * in which order replies and changes happen. The clock and the session epoch are plain variables
 * that the tests move.
 */
import type { ReplyEnvelope } from "../../../services/replies";
import { scopedMirvaloApi } from "./mirvaloGateway";

const rows = (...references: string[]) => references.map((reference) => ({ reference }));

let now = 0;
let epoch = 0;
let answers: ((reply: ReplyEnvelope) => void)[] = [];
const call = jest.fn((_body?: object) => new Promise<ReplyEnvelope>((resolve) => answers.push(resolve)));
const facade = {
  getMirvaloCatalog: call,
  createMirvaloPayment: call,
  getMirvaloPaymentStatus: call,
  dismissMirvaloPayment: call,
  getMirvaloPayments: call,
};
const answer = (reply: ReplyEnvelope) => answers.shift()?.({ success: true, ...reply });

const openFor = (scope: string) => scopedMirvaloApi(facade, { scope, epoch: () => epoch, now: () => now });

function open() {
  // A new epoch keeps replies remembered by an earlier test from being used.
  epoch += 1;
  now = 1_000_000;
  answers = [];
  call.mockClear();
  return openFor("account:1:true");
}

it("shares a running read and remembers its reply for a while", async () => {
  const api = open();
  const reads = [api.getMirvaloPayments(), api.getMirvaloPayments({}, { force: true })];
  answer({ payments: rows("a"), server: "s" });
  const [first, second] = await Promise.all(reads);
  // Both get the same object: the forced read joined the one already running.
  expect(first).toBe(second);
  expect(await api.getMirvaloPayments()).toEqual({
    success: true,
    payments: rows("a"),
    nextBefore: undefined,
  });

  now += 9_000;
  // Forcing has no effect on a reply that is 9 seconds old, but loads a new one after 11.
  await api.getMirvaloPayments({}, { force: true });
  expect(call).toHaveBeenCalledTimes(1);
  now += 2_000;
  const forced = api.getMirvaloPayments({}, { force: true });
  expect(call).toHaveBeenCalledTimes(2);
  answer({ success: false });
  await forced;
  // The failed reply didn't replace the remembered one, which still answers without a call.
  await api.getMirvaloPayments();
  expect(call).toHaveBeenCalledTimes(2);

  epoch += 1;
  void api.getMirvaloPayments();
  expect(call).toHaveBeenCalledTimes(3);
});

it("ignores a reply that was requested before a payment was added or the cache was emptied", async () => {
  const api = open();
  const first = api.getMirvaloPayments();
  // Twenty rows fill the remembered page, so it is cut back to twenty after a payment is added.
  answer({ payments: rows(...Array.from({ length: 20 }, (_, index) => `p${index}`)) });
  await first;
  now += 11_000;
  const stale = api.getMirvaloPayments({}, { force: true });
  api.rememberMirvaloPayment({ reference: "new" });
  // This reply was requested before "new" was added and lacks it; remembering it would make the
  // payment vanish.
  answer({ payments: rows("p0") });
  await stale;
  const { payments } = await api.getMirvaloPayments();
  expect(payments).toHaveLength(20);
  expect((payments as unknown[]).slice(0, 2)).toEqual(rows("new", "p0"));

  const dropped = api.getMirvaloCatalog();
  // The waiting caller still gets its reply, but it isn't remembered, hence the fourth call below.
  api.invalidateMirvaloCatalog();
  answer({ available: true });
  expect(await dropped).toMatchObject({ available: true });
  void api.getMirvaloCatalog();
  expect(call).toHaveBeenCalledTimes(4);
});

it("a late reply for the previous account doesn't replace the next account's replies", async () => {
  const late = open().getMirvaloCatalog();
  const api = openFor("account:2:true");
  const read = api.getMirvaloCatalog();
  // Goes to the previous account's read, the oldest in the queue.
  answer({ available: false });
  await late;
  answer({ available: true });
  await read;
  expect(await api.getMirvaloCatalog()).toMatchObject({ available: true });
  expect(call).toHaveBeenCalledTimes(2);
});

it("uses the gateway's live mode only", () => {
  // The caller's mode is overwritten because `live()` is spread last.
  void open().createMirvaloPayment({ requestId: "1", mode: "test" });
  expect(call).toHaveBeenCalledWith({ requestId: "1", mode: "live" });
});
