import { asList, asRecord } from "../../../lib/values";
import { rialsText } from "../../../lib/money";
import { alertQueue, answerAlert } from "../../../platform/alert";
import { API } from "../../../services/api";
import { isUncertain } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl, signInToSandbox } from "../../../services/testing/sandbox";
import { payTelecomOrder } from "./payOrder";

/** Waits for the next question and answers it. */
async function answer(choice: string) {
  while (!alertQueue.snapshot().alerts.length) await new Promise((resolve) => setTimeout(resolve, 5));
  const [question] = alertQueue.snapshot().alerts;
  answerAlert(question!, question!.buttons.find(({ text }) => text === choice)!.onPress);
}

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
        ...{ amount: Number(pkg?.providerAmount), expectedWalletAmount: Number(pkg?.price) },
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

test.each([
  ["was booked", "731234508"],
  ["never left", "731234500"],
])(
  "a lost recharge that %s is gone on with as it was, though another mode is chosen by now",
  async (_, phone) => {
    const account = await signInToSandbox({ region: "north", balance: 10_000 });
    const prepare = jest.fn();
    const recharge = (rechargeMode: string, isRetry = false) => {
      const expectedWalletAmount = rechargeMode === "dealer_instant" ? 1020 : 1050;
      return payTelecomOrder({
        scope: getAccountScope(account),
        request: { phone, ...{ network: "you" }, amount: 1000, rechargeMode, expectedWalletAmount },
        price: rialsText(expectedWalletAmount, 2),
        isRetry,
        prepare,
        isWanted: () => true,
        tell: () => true,
      });
    };

    const lose = () =>
      jest.spyOn(API, "telecomRecharge").mockResolvedValueOnce({ success: false, network_error: true });
    if (phone.endsWith("00")) lose();
    expect(isUncertain(await recharge("recharge_open"))).toBe(true);
    lose();
    const second = recharge("dealer_instant");
    await answer("متابعة السابق");
    expect(isUncertain(await second)).toBe(true);
    expect(await recharge("dealer_instant", true)).toMatchObject({ success: true, resumedAttempt: true });
    expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - 1050 });
    expect(prepare).toHaveBeenCalledTimes(3);
    expect(prepare).toHaveBeenLastCalledWith(expect.anything(), ["recharge", phone, "recharge_open", 1000]);
  },
);

test("who has said that a new order is meant isn't asked about the open one again", async () => {
  const account = await signInToSandbox({ balance: 10_000 });
  const recharge = () =>
    payTelecomOrder({
      scope: getAccountScope(account),
      request: {
        ...{ phone: "771234588", network: "ym", amount: 1000, expectedWalletAmount: 1020 },
        ...{ rechargeMode: "recharge_standard", force_recharge: false },
      },
      price: "",
      isWanted: () => true,
      tell: () => true,
    });
  await sandboxControl("fault", { phone: account.phone, path: "/api/telecom/recharge", kind: "drop" });
  expect(isUncertain(await recharge())).toBe(true);
  const second = recharge();
  await answer("عملية جديدة");
  await answer("تنفيذ جديد");
  expect(await second).toMatchObject({ success: true });
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - 1020 });
});
