/*
 * Tests the sandbox server as the app meets it, through a TestPhone that signs and sends requests.
 * Calls to control prepare states that a phone can't cause itself, such as expired tokens or lost
 * replies. Each test signs in a phone of its own and checks both the replies and what remains
 * afterwards, mostly by counting booked operations, because a repeated request must not move money
 * twice.
 */
import { control, TestPhone } from "./testPhone";

/**
 * The expected amount includes 2 percent, so 1000 costs 1020. A test that wants another price
 * overrides it.
 */
const recharge = (phone: string, amount = 1000) => ({
  network: "ym",
  phone,
  amount,
  rechargeMode: "recharge_standard",
  expectedWalletAmount: amount * 1.02,
  settlementMode: "regional",
});

/**
 * The range is wide enough for anything that a test books, and the number comes from the report's
 * summary.
 */
async function countOperations(phone: TestPhone) {
  const report = await phone.post("/api/finance/report", { from: "2000-01-01", to: "2999-12-31", limit: 20 });
  return (report.summary as { count: number }).count;
}

describe("request check", () => {
  it("refuses a changed body, a wrong signature and a replay, and carries none of them out", async () => {
    const phone = await TestPhone.signedIn();
    const path = "/api/auth/profile/business-name";
    const request = phone.sign("POST", path, JSON.stringify({ business_name: "متجر النور" }));

    // Keeps the signature of the first body, so only the body differs from what was signed.
    const changed = await phone.send({ ...request, body: request.body.replace("النور", "البحر") });
    // The body is intact here, which shows that the signature covers the path too.
    const foreign = await phone.send({ ...request, path: "/api/auth/logout" });
    // Accepted although two requests with the same nonce came before it: a refused request doesn't
    // use the nonce up.
    const first = await phone.send(request);
    const replay = await phone.send(request);

    expect([changed.code, foreign.code, first.RC, replay.code]).toEqual([
      "BODY_CHANGED",
      "SIGNATURE_INVALID",
      1,
      "NONCE_USED",
    ]);
    // The name is the one from the valid request, and the session still works, so neither the
    // changed body nor the logout was carried out.
    expect((await phone.post("/api/auth/sync")).user).toMatchObject({ business_name: "متجر النور" });
  });
});

describe("session", () => {
  it("renews expired tokens, even if the reply with the new ones was lost several times", async () => {
    const phone = await TestPhone.signedIn();
    await control("expire", { phone: phone.number });
    expect(await phone.post("/api/auth/sync")).toMatchObject({ httpStatus: 401, RC: 24 });

    // Cuts the replies to the next two renewals of this phone only.
    await control("fault", { path: "/api/auth/refresh", kind: "cut", phone: phone.number, times: 2 });
    await expect(phone.renew()).rejects.toThrow();
    await expect(phone.renew()).rejects.toThrow();
    // A renewal with another id is refused, while the repeated one with the default id succeeds
    // below.
    expect(await phone.renew("another-id")).toMatchObject({ httpStatus: 401, RC: 24 });
    // Expires the tokens again, so the last renewal has to work without any reply having arrived
    // since sign-in.
    await control("expire", { phone: phone.number });
    expect(await phone.renew()).toMatchObject({ RC: 1 });
    expect(await phone.post("/api/auth/sync")).toMatchObject({ RC: 1 });
  });

  it("refuses a renewal if the control page says so", async () => {
    const phone = await TestPhone.signedIn();
    await control("refuse-renewal", { phone: phone.number });
    expect(await phone.renew()).toMatchObject({ httpStatus: 401, RC: 24 });
  });
});

describe("telecom orders", () => {
  it("books a repeated order once, with the same balance everywhere", async () => {
    const phone = await TestPhone.signedIn({ balance: 5000 });
    const order = { ...recharge("771234567"), client_trx_id: "first" };
    const first = await phone.post("/api/telecom/recharge", order);
    const repeat = await phone.post("/api/telecom/recharge", order);

    expect(first).toMatchObject({ RC: 1, newBalance: 3980, deductedAmount: 1020 });
    // The whole reply is compared, so the repeat must not show a newer balance or another
    // reference.
    expect(repeat).toEqual(first);
    expect(await countOperations(phone)).toBe(1);
    expect((await phone.post("/api/auth/sync")).user).toMatchObject({ balance: 3980 });
  });

  it("returns the first result if an order is repeated after a lost reply", async () => {
    const phone = await TestPhone.signedIn({ balance: 5000 });
    const order = { ...recharge("771234508"), client_trx_id: "cut" };
    // No fault is set through control here; the order itself leads to the lost reply. The debit
    // has happened by then, as the count of 1 below shows.
    await expect(phone.post("/api/telecom/recharge", order)).rejects.toThrow();
    expect(await phone.post("/api/telecom/recharge", order)).toMatchObject({ RC: 1, newBalance: 3980 });
    expect(await countOperations(phone)).toBe(1);
  });

  it("refuses a used id with another order, but accepts it with the same order at another price", async () => {
    const phone = await TestPhone.signedIn({ balance: 5000 });
    const order = { ...recharge("771234567"), client_trx_id: "first" };
    await phone.post("/api/telecom/recharge", order);
    // Another phone number makes it a different order, so the used id is a conflict.
    const other = await phone.post("/api/telecom/recharge", { ...order, phone: "771234568" });
    // The expected price isn't part of the comparison. Even with 1 the first result comes back,
    // and the balance stays 3980.
    const repriced = await phone.post("/api/telecom/recharge", { ...order, expectedWalletAmount: 1 });
    expect([other, repriced]).toMatchObject([
      { httpStatus: 409, success: false },
      { RC: 1, newBalance: 3980 },
    ]);
    expect(await countOperations(phone)).toBe(1);
  });

  it("refuses a price that the agent hasn't confirmed", async () => {
    const phone = await TestPhone.signedIn();
    const order = recharge("771234505");
    // The order expects 1020, but the server now asks 1050 and books nothing until that is
    // confirmed.
    expect(await phone.post("/api/telecom/recharge", order)).toMatchObject({
      errorCode: "PRICE_CHANGED",
      newWalletAmount: 1050,
      policyRevision: 8,
    });
    const confirmed = { ...order, expectedWalletAmount: 1050 };
    expect(await phone.post("/api/telecom/recharge", confirmed)).toMatchObject({
      RC: 1,
      deductedAmount: 1050,
    });
    // Only the confirmed order counts, not the refused one.
    expect(await countOperations(phone)).toBe(1);
  });
});

describe("transfers", () => {
  it("never carries out a transfer that arrives after a question about its status", async () => {
    const phone = await TestPhone.signedIn();
    const preview = await phone.post("/api/customer-transfers/preview", {
      recipientId: 100001,
      amount: "100",
    });
    // The preview gives two tokens: one carries out the transfer, the other only asks about it.
    const { intentToken, statusToken } = preview;
    // Asking closes the transfer for good, so an agent who is told that nothing happened can start
    // again without paying twice.
    expect(await phone.post("/api/customer-transfers/status", { statusToken })).toMatchObject({
      state: "expired_not_executed",
    });
    expect(await phone.post("/api/customer-transfers/execute", { intentToken })).toMatchObject({
      success: false,
    });
    expect(await countOperations(phone)).toBe(0);
  });
});

describe("top-ups", () => {
  const requestId = "0123456789abcdef0123456789abcdef01234567";

  it("returns the same payment after a lost reply, and credits it once", async () => {
    // Starts at 0, so the balance of 3000 below can come only from this payment.
    const phone = await TestPhone.signedIn({ region: "north", balance: 0 });
    const payment = { requestId, mode: "live", amount: "3000" };
    await expect(phone.post("/api/payments/mirvalo/create", payment)).rejects.toThrow();
    // The app never saw the reply to its creation, so it finds the payment by the request id that
    // it chose itself.
    const found = await phone.post("/api/payments/mirvalo/status", { requestId, mode: "live" });
    expect(found).toMatchObject({ payment: { state: "created" }, session: { environment: "prod" } });

    const returned = { requestId, mode: "live", verify: true, checkoutReturned: true };
    // The second check must report the same balance: 6000 would mean that the payment was credited
    // twice.
    for (let check = 0; check < 2; check += 1) {
      expect(await phone.post("/api/payments/mirvalo/status", returned)).toMatchObject({
        payment: { state: "credited", credited: true, balanceAfter: 3000 },
      });
    }
    expect(await countOperations(phone)).toBe(1);
  });
});
