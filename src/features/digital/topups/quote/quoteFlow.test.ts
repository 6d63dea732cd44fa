/*
 * Exercises the quote flow from the price request to the outcome, mostly against the sandbox and
 * with mocked replies where a request has to get lost. Before each test, `openFlow` puts a new
 * flow into the shared `flow`; most tests then call `askPrice`, pay with `executeQuote` and read
 * the snapshot. Calling `openFlow` again within a test stands for leaving the screen and coming
 * back. The tests that call `digitalExecutionResult` directly check how a single reply is read,
 * without a flow.
 */
import { rialsText } from "../../../../lib/money";
import { pressInAlert } from "../../../../platform/testing/pressInAlert";
import { API } from "../../../../services/api";
import { getOperationsMutationVersion } from "../../../../services/operations/mutations";
import type { ReplyEnvelope } from "../../../../services/replies";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxControl } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import { getChatInputFields } from "../fields/chatFields";
import { describeEntered } from "../fields/identityFields";
import { accountIn, digitalExecutionResult, quotedPrice } from "./digitalQuote";
import { createQuoteFlow } from "./quoteFlow";

/** Runs against the sandbox server, where the last two digits of the player's id select the outcome of an order. */

const { account, closeAfterTest, closeAll } = signInBeforeEach({ balance: 10_000 });

let flow: ReturnType<typeof createQuoteFlow>;

beforeEach(openFlow);

/**
 * The earlier flow is closed first. The new one starts without a quote or an execution, so a
 * question about an earlier order can't come from the flow's own state.
 */
function openFlow() {
  closeAll();
  flow = createQuoteFlow(getAccountScope(account));
  closeAfterTest(flow.open());
}

function askPrice(playerId: string, productId = "p60") {
  const fields = { playerId, player_id: playerId };
  const topUp = { serviceType: "game", gameId: "pubg", productId, playerName: "", fields } as const;
  const customer = [{ key: "playerId", label: "معرف اللاعب", value: playerId }];
  return flow.requestQuote(topUp, { title: "ببجي", productTitle: "60 شدة", customer, playerName: "" });
}

const outcome = () => flow.snapshot().quote?.outcome;

test("an order is sent once, and its outcome replaces the quote until it is closed", async () => {
  // The second call joins the request under way and its id is ignored, so the quote is for 7001.
  await Promise.all([askPrice("7001"), askPrice("7009")]);
  const execute = jest.spyOn(API, "executeDigitalQuote");
  // Neither call is awaited yet, so the two checks that follow run while the order is being paid.
  const records = [flow.executeQuote(), flow.executeQuote()];
  expect(flow.clearQuote()).toBe(false);
  expect(await askPrice("7001")).toBeNull();
  expect(await records[0]).toBe(await records[1]);
  // The quote now has an outcome, so `executeQuote` stops before sending anything.
  expect(await flow.executeQuote()).toBeNull();
  expect(execute).toHaveBeenCalledTimes(1);
  expect(outcome()).toBe("success");
  expect(flow.clearQuote()).toBe(true);
  expect(flow.snapshot().quote).toBeNull();
});

// 02 and 08 both end as pending, but differ when they are repeated: in the tests below, a resumed
// 08 succeeds, while 02 stays pending until the sandbox settles it.
test.each([
  ["7002", "pending"],
  ["7005", "failed"],
  ["7008", "pending"],
])("the order for %s ends as %s", async (player, expected) => {
  await askPrice(player);
  await flow.executeQuote();
  expect(outcome()).toBe(expected);
});

test("an order that the wallet can't pay is refused, and the balance is refreshed", async () => {
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  await askPrice("7001");
  // Read after the price request, so that only the payment can account for the increase.
  const version = getOperationsMutationVersion();
  expect(await flow.executeQuote()).toMatchObject({ outcome: "failed" });
  expect(getOperationsMutationVersion()).toBeGreaterThan(version);
});

test("a quote without a price can't be confirmed", async () => {
  const quote = await askPrice("7000");
  // Shows that the null below isn't due to a missing id, which `isPayable` turns down as well.
  expect(quote?.quoteId).toBeTruthy();
  expect(await flow.executeQuote()).toBeNull();
});

/**
 * Resolves to the alert's message, so a test can also check what the agent was asked.
 */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

test("a lost order is resumed unchanged, even if another product or spelling was entered after leaving the screen", async () => {
  const execute = jest.spyOn(API, "executeDigitalQuote");
  await askPrice("967771234508");
  await flow.executeQuote();
  flow.clearQuote();

  openFlow();
  // Both spellings give the subject 771234508: the Arabic digits become Latin, the space and
  // hyphen are dropped, and of 967771234508 only the last 9 digits count. The product isn't part
  // of the subject, so p325 still leads to the question about the earlier order.
  await askPrice("٧٧١ 234-508", "p325");
  const record = flow.executeQuote();
  const question = await answer("متابعة السابق");
  expect(question).toMatch(/ببجي.* - 60 شدة إلى \u2068967771234508\u2069 مقابل/);
  expect(await record).toMatchObject({ outcome: "success" });
  // The repeat carries the first quote's id, not that of the quote just requested for p325.
  expect(execute.mock.calls[1]).toEqual(execute.mock.calls[0]);
  const { quote, topup } = flow.snapshot();
  expect(topup).toMatchObject({ productTitle: "60 شدة", customer: [{ value: "967771234508" }] });
  // The price shown afterwards is the earlier order's too, as `show` takes it from the stored
  // request.
  expect(question).toContain(rialsText(quotedPrice(quote!), 3));
});

test("a refused copy of a lost order leaves its outcome open, with the server's reason", async () => {
  const refusal = { success: false, error: "رصيدك لا يكفي لهذه العملية." };
  const lost = { success: false, network_error: true };
  // The first reply leaves the order open. The second refuses only the copy, which doesn't prove
  // that the first wasn't carried out, so the result must not be "failed".
  jest.spyOn(API, "executeDigitalQuote").mockResolvedValueOnce(lost).mockResolvedValueOnce(refusal);
  await askPrice("7001");
  await flow.executeQuote();
  flow.clearQuote();
  await askPrice("7001");
  const record = flow.executeQuote();
  await answer("متابعة السابق");
  expect(await record).toMatchObject({
    outcome: "pending",
    resultMessage: expect.stringMatching(/^رصيدك لا يكفي.*\nتحقق من سجل العمليات/),
  });
});

// `accountIn` takes the first entry, so the email has to come before the phone number. Otherwise,
// adding the number would make the same customer look like another one.
test("an account counts as the same with and without the optional phone number", () => {
  const fields = getChatInputFields({ numField: "email", fields: [{ source: "phone", required: false }] });
  const account = { email: "ali@example.com" };
  const entered = [account, { ...account, phoneNumber: "771234567" }];
  expect(entered.map((values) => accountIn(describeEntered(fields, values)))).toEqual([
    "ali@example.com",
    "ali@example.com",
  ]);
});

test("an outcome that arrives after the screen was left is asked about", async () => {
  const send = API.executeDigitalQuote;
  // The screen closes just before the request goes out, so the order is carried out but `show`
  // returns false and the state gets no outcome.
  jest.spyOn(API, "executeDigitalQuote").mockImplementationOnce((id) => {
    closeAll();
    return send(id);
  });
  await askPrice("7001");
  expect(await flow.executeQuote()).toBeNull();

  openFlow();
  await askPrice("7001");
  const repeat = flow.executeQuote();
  await answer("متابعة السابق");
  expect(await repeat).toMatchObject({ outcome: "success" });
});

test("a pending order is asked about until its outcome was shown from the log", async () => {
  await askPrice("7002");
  await flow.executeQuote();
  flow.clearQuote();
  await askPrice("7002");
  const resumed = flow.executeQuote();
  await answer("متابعة السابق");
  expect(await resumed).toMatchObject({ outcome: "pending" });
  flow.clearQuote();

  // Settles the order on the server only; the app learns of it when the next order for this player
  // is attempted.
  await sandboxControl("settle", { phone: account.phone });
  await askPrice("7002");
  const record = flow.executeQuote();
  // Going back sends nothing and leaves the new quote without an outcome, so it can still be paid.
  expect(await pressInAlert("طلب سابق مماثل", "رجوع")).toMatch(/^عملية سابقة ناجحة: /);
  expect(await record).toBeNull();
  // The earlier order is no longer asked about. This pending outcome belongs to the new order.
  expect(await flow.executeQuote()).toMatchObject({ outcome: "pending" });
});

test("an order that stays open after its request was refused says why", () => {
  const refuse = (reply: object) =>
    digitalExecutionResult({}, { success: false, error: "رصيدك غير كافٍ.", ...reply });
  // `refused` and `outcome` are independent: the reason is shown, yet the order stays pending
  // because an earlier copy may have gone through.
  expect(refuse({ httpStatus: 409 })).toMatchObject({
    outcome: "pending",
    refused: true,
    resultMessage: expect.stringMatching(/^رصيدك غير كافٍ\.\nتحقق/),
  });
  // The reply to the first copy was lost, and the reply to the second says nothing about the order.
  expect(refuse({ httpStatus: 403, code: "NONCE_USED" })).toMatchObject({
    refused: false,
    resultMessage: expect.stringMatching(/^الطلب قيد المتابعة\. تحقق/),
  });
});

test("an execution that broke off without a reply is pending, and may not be ordered again", () => {
  // `uncertain` decides the state without looking at a reply, and the quote's own members are
  // kept.
  expect(digitalExecutionResult({ quoteId: "q" }, null, { uncertain: true })).toMatchObject({
    quoteId: "q",
    operationRef: null,
    executed: false,
    pending: true,
    outcome: "pending",
    resultMessage: "الطلب قيد المتابعة. تحقق من سجل العمليات قبل إنشاء طلب آخر.",
  });
});

test("a price that arrives after the order was changed isn't shown", async () => {
  const late = askPrice("7001");
  // Rejecting makes the request under way outdated, so its reply can change neither the error nor
  // the loading flag.
  flow.rejectQuote("اختر الفئة المطلوبة.");
  expect(await late).toBeNull();
  expect(flow.snapshot()).toMatchObject({
    quote: null,
    quoteLoading: false,
    quoteError: "اختر الفئة المطلوبة.",
  });
});

// A pending status wins over `success: true`, but only in lower case, so "PENDING" counts as done.
// `RC` 2 is a refusal unless `pending` is set as well. The reference is the first that isn't
// empty: with `operationRef` "" and no `ref`, `TRANID` 9 is used.
test.each<[ReplyEnvelope, string, unknown]>([
  [{ success: true, status: "processing" }, "pending", null],
  [{ success: true, status: "PENDING", ref: "#7" }, "success", "#7"],
  [{ RC: "1", operationRef: "", TRANID: 9, title: "other" }, "success", 9],
  [{ status: "completed", undecided: true, success: false }, "success", null],
  [{ status: "queued", undecided: true, success: false }, "pending", null],
  [{ success: false, network_error: true }, "pending", null],
  [{ RC: 2, pending: true }, "pending", null],
  [{ RC: 2, error: "رصيد المزوّد لا يكفي." }, "failed", null],
  [{ RC: 0, error: null, message: "رصيد المزوّد لا يكفي." }, "failed", null],
  [{ success: false, error: "Bad gateway" }, "failed", null],
])("the reply %j means %s", (reply, expected, operationRef) => {
  // The quote's title must survive a reply that has its own, such as "other" in the third row.
  const record = digitalExecutionResult({ quoteId: "q", title: "ببجي" }, reply);
  expect(record).toMatchObject({ outcome: expected, operationRef, title: "ببجي" });
  const reason = reply.message ?? reply.error;
  expect(record.resultMessage).toMatch(/[\u0621-\u064A]/);
  // "Bad gateway" is left out because a reason without Arabic letters is replaced by the general
  // message.
  if (expected === "failed" && reason !== "Bad gateway") expect(record.resultMessage).toBe(reason);
});
