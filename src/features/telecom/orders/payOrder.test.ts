import { asList, asRecord } from "../../../lib/values";
import { rialsText } from "../../../lib/money";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import { API } from "../../../services/api";
import { isUncertain } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { payTelecomOrder } from "./payOrder";

/** To the question which order is meant. */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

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

/** Lines of this network have two modes, each with its own price. */
function rechargeIn(rechargeMode: string, phone: string, account: SandboxAccount, details: object = {}) {
  const expectedWalletAmount = rechargeMode === "dealer_instant" ? 1020 : 1050;
  return payTelecomOrder({
    scope: getAccountScope(account),
    request: { phone, amount: 1000, rechargeMode, ...{ network: "you", expectedWalletAmount } },
    price: rialsText(expectedWalletAmount, 2),
    isWanted: () => true,
    tell: () => true,
    ...details,
  });
}

const loseNext = () =>
  jest.spyOn(API, "telecomRecharge").mockResolvedValueOnce({ success: false, network_error: true });

test.each([
  ["was booked", "731234508"],
  ["never left", "731234500"],
])("a lost recharge that %s goes on as it was, though another mode is chosen by now", async (_, phone) => {
  const account = await signInToSandbox({ region: "north", balance: 10_000 });
  if (phone.endsWith("00")) loseNext();
  expect(isUncertain(await rechargeIn("recharge_open", phone, account))).toBe(true);

  loseNext();
  const prepare = jest.fn();
  const second = rechargeIn("dealer_instant", phone, account, { prepare });
  await answer("متابعة السابق");
  expect(isUncertain(await second)).toBe(true);
  expect(prepare.mock.calls).toEqual([[expect.objectContaining({ isResumed: true })]]);

  const retried = await rechargeIn("dealer_instant", phone, account, { isRetry: true });
  expect(retried).toMatchObject({ success: true, resumedAttempt: true });
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - 1050 });
});

test("the order that is gone on with is the one that was asked about, not a later one that has ended", async () => {
  const account = await signInToSandbox({ region: "north", balance: 10_000 });
  const recharge = (mode: string) => rechargeIn(mode, "731234502", account);
  loseNext();
  await recharge("recharge_open");
  const second = recharge("recharge_open");
  await answer("عملية جديدة");
  await second;
  await sandboxControl("settle", { phone: account.phone });

  const third = recharge("dealer_instant");
  await answer("متابعة السابق");
  await third;
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - 2 * 1050 });
});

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
  await pressInAlert("تنبيه تكرار", "تنفيذ جديد");
  expect(await second).toMatchObject({ success: true });
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: 10_000 - 1020 });
});
