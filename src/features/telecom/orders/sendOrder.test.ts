/*
 * Buys a package on the sandbox server, loses the reply, and sends it again with another action
 * type. The second call must resume the first attempt, which the server's balance confirms by a
 * single charge.
 */
import { asList, asRecord } from "../../../lib/values";
import { API } from "../../../services/api";
import { isUncertain } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { signInToSandbox } from "../../../services/testing/sandbox";
import { sendTelecomOrder } from "./sendOrder";

test("a package that is tried again as a renewal after a lost reply is bought once", async () => {
  const scope = getAccountScope(await signInToSandbox({ balance: 10_000 }));
  const { packages } = asRecord(await API.getTelecomCatalog());
  const [pkg] = Object.values(asRecord(asRecord(packages).ym))
    .flatMap(asList)
    .map(asRecord);
  const order = {
    phone: "771234508",
    network: "ym",
    offerId: String(pkg?.offerId),
    amount: Number(pkg?.providerAmount),
    expectedWalletAmount: pkg?.price,
    actionType: "activate",
  };
  // orderIdentity builds a package's identity from phone and `offerId` alone, so the changed
  // `actionType` still matches the open attempt.
  const renewal = { ...order, actionType: "renew" };

  const { reply } = await sendTelecomOrder(scope, order);
  expect(isUncertain(reply)).toBe(true);
  const second = await sendTelecomOrder(scope, renewal);
  expect(second.reply).toMatchObject({ success: true, resumedAttempt: true });
  // Two separate purchases would have taken the price twice.
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - Number(pkg?.price) });
});
