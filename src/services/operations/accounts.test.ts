/*
 * Runs the operations ledger against the sandbox server, with real sign-ins, payments and status
 * checks. The first test signs in twice and checks that a payment reaches only the list of the
 * account that made it. The second prepares an order and a balance change on the server, then
 * re-reads each through the ledger. The ledger updates in the background after a payment, so
 * `until` polls its snapshot.
 */
import { API } from "../api";
import { sandboxControl, signInToSandbox } from "../testing/sandbox";
import {
  ensureOperationsForUser,
  getOperationsSnapshotForUser,
  refreshSingleOperationForUser,
} from "./ledger";

const targets = (user: object) => getOperationsSnapshotForUser(user).items.map(({ target }) => target);

/**
 * Has no limit of its own: if the condition never holds, the test runs into its timeout.
 */
async function until(isTrue: () => boolean) {
  while (!isTrue()) await new Promise((resolve) => setTimeout(resolve, 20));
}

it("lists a payment only under the account that paid", async () => {
  const first = await signInToSandbox();
  await sandboxControl("operations", { phone: first.phone, count: 2, operation: { target: "770000001" } });
  await ensureOperationsForUser(first);

  const second = await signInToSandbox();
  const order = {
    phone: "771112223",
    network: "ym",
    rechargeMode: "recharge_standard",
    amount: 1000,
    expectedWalletAmount: 1020,
  };
  // At the time of this payment the ledger only knows the first account.
  await API.telecomRecharge({ ...order, client_trx_id: "first" });
  await ensureOperationsForUser(second);
  // The list already has the payment "first", so the next one shows only as a longer list, not as
  // a new number.
  const listed = targets(second).length;
  await API.telecomRecharge({ ...order, client_trx_id: "second" });
  await until(() => targets(second).length > listed);

  expect(new Set(targets(second))).toEqual(new Set(["771112223"]));
  expect(targets(first)).toEqual(["770000001", "770000001"]);
});

it("finds an order on the northern route, and a transfer in the report of its day", async () => {
  const account = await signInToSandbox();
  const pending = { phone: account.phone, count: 1, operation: { status: "pending", target: "781112223" } };
  const { refs } = await sandboxControl<{ refs: string[] }>("operations", pending);
  await sandboxControl("operator", { phone: account.phone, ref: refs[0], south: "failed", north: "success" });
  await sandboxControl("balance", { phone: account.phone, balance: 5 });
  const { items } = await ensureOperationsForUser(account);

  const [adjustment, order] = items;
  // The route is blanked, so the lookup has to find out itself that the south failed and the north
  // succeeded. The balance change was made last and is therefore the first item.
  expect(
    await refreshSingleOperationForUser(account, { ...order!, route: "", routeKnown: false }),
  ).toMatchObject({
    status: "success",
    route: "north",
  });
  expect(await refreshSingleOperationForUser(account, adjustment!)).toMatchObject({ balanceAfter: 5 });
});
