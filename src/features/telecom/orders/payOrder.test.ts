import { asList, asRecord } from "../../../lib/values";
import { API } from "../../../services/api";
import { isUncertain } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { signInToSandbox } from "../../../services/testing/sandbox";
import { payTelecomOrder } from "./payOrder";

test("a package that is tried again as a renewal after a lost reply is bought once", async () => {
  const scope = getAccountScope(await signInToSandbox({ balance: 10_000 }));
  const { packages } = asRecord(await API.getTelecomCatalog());
  const [pkg] = Object.values(asRecord(asRecord(packages).ym))
    .flatMap(asList)
    .map(asRecord);
  const buy = (actionType: string) =>
    payTelecomOrder({
      scope,
      request: {
        ...{ phone: "771234508", network: "ym", offerId: String(pkg?.offerId), actionType },
        ...{ amount: Number(pkg?.providerAmount), expectedWalletAmount: pkg?.price },
      },
      price: `${String(pkg?.price)} ر.ي`,
      isRetry: true,
      isWanted: () => true,
      tell: () => true,
    });

  expect(isUncertain(await buy("activate"))).toBe(true);
  expect(await buy("renew")).toMatchObject({ success: true, resumedAttempt: true });
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - Number(pkg?.price) });
});
