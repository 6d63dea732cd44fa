/*
 * Tests `workerRequest`, and `workerBinaryRequest` where both must behave alike, against the
 * sandbox server. `fetch` is spied on in every test: it passes requests through unless a reply has
 * been queued, and its record shows what was sent, how often and with which id. Faults come from
 * three places: queued replies, the sandbox's own controls, and mocks of the native session
 * module, which place a renewal or sign-in at an exact point of the exchange. The central
 * questions are whether an order could be paid twice or by the wrong account, and whether an
 * unknown outcome is shown as such.
 */
import { SarvoSecureSession } from "../../platform/native/SarvoSecureSession";
import { subscribeOperationsMutations } from "../operations/mutations";
import { orderState } from "../orderState";
import { isRequestRefused, isUncertain } from "../replies";
import { isServerTimeKnown } from "../serverClock";
import { onSessionRejected } from "../session/rejection";
import {
  clearAuthSessionAsync,
  getAuthSessionStateAsync,
  isDefinitiveSessionRejection,
  storeAuthSessionAsync,
  tokensOf,
} from "../session/secureSession";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../testing/sandbox";
import { refreshAuthSession } from "./renewal";
import { workerBinaryRequest } from "./workerBinaryRequest";
import { workerRequest } from "./workerRequest";

const RENEWAL = "/api/auth/refresh";

/**
 * Has no `client_trx_id`; tests that need a known one add it.
 */
const recharge = {
  network: "ym",
  phone: "771234567",
  amount: 1000,
  rechargeMode: "recharge_standard",
  expectedWalletAmount: 1020,
  settlementMode: "regional",
};

let fetchSpy: jest.SpyInstance<ReturnType<typeof fetch>, Parameters<typeof fetch>>;

beforeEach(() => {
  // Without an implementation of its own, the spy records each call and passes it on. It is made
  // anew for each test because `restoreAllMocks` removes it.
  fetchSpy = jest.spyOn(globalThis, "fetch");
});

afterEach(() => {
  jest.restoreAllMocks();
});

/** What this app has sent to the path, oldest first. */
function sentTo(path: string) {
  // Compares the end of the address, so a query has to be given as part of the path.
  return fetchSpy.mock.calls
    .filter(([address]) => String(address).endsWith(path))
    .map(([, init]) => ({ body: String(init?.body), headers: init?.headers as Record<string, string> }));
}

function answer(body: string | object, status = 200) {
  const text = typeof body === "string" ? body : JSON.stringify(body);
  // Takes the very next `fetch`, whatever its path, so it has to be queued right before the
  // request that it is meant for.
  fetchSpy.mockImplementationOnce(async () => new Response(text, { status }));
}

/** The next request's signature is ready once `meanwhile` has ended, but was made before. */
function whileSigning(meanwhile: () => Promise<unknown>) {
  // The real method is kept so that a genuine signature, made with the tokens of that moment,
  // exists before `meanwhile` changes them.
  const { signRequestAsync } = SarvoSecureSession;
  jest.spyOn(SarvoSecureSession, "signRequestAsync").mockImplementationOnce(async (request) => {
    const signed = await signRequestAsync(request);
    await meanwhile();
    return signed;
  });
}

it.each([
  [500, { success: false, status: "error", error: "عطل في الخدمة" }],
  [403, { success: false, status: "failed", code: "REPLAY" }],
])("a server's own status word does not hide that a %s leaves a paid order open", async (status, body) => {
  await signInToSandbox();
  const onMutation = jest.fn();
  const stopListening = subscribeOperationsMutations(onMutation);
  answer(body, status);
  const reply = await workerRequest("/api/telecom/recharge", recharge);
  stopListening();
  // Which of the two applies depends on the reply; what matters is that the server's `status` word
  // isn't taken for a final failure of the order.
  expect(isUncertain(reply) || isRequestRefused(reply)).toBe(true);
  expect(onMutation).toHaveBeenCalledTimes(1);
});

// None of the three bodies has a field that tells whether the order was carried out, and status
// 200 alone doesn't prove it.
it.each(["<html>", '{"success":fal', "{}"])("%s with status 200 leaves a paid order open", async (body) => {
  await signInToSandbox();
  answer(body);
  expect(orderState(await workerRequest("/api/telecom/recharge", recharge))).toBe("open");
  // The first queued reply is used up, so the second request needs its own.
  answer(body);
  const audio = { acceptContentTypePrefix: "audio/" };
  expect(orderState({ ...(await workerBinaryRequest("/api/voice/generate", {}, audio)) })).toBe("open");
});

it.each([
  ["is lost", "cut"],
  ["is a web page", "html"],
  ["has neither `success` nor `RC`", "reply"],
])("the log is loaded again if an order's reply %s", async (_case, kind) => {
  const { phone } = await signInToSandbox();
  const onMutation = jest.fn();
  const stopListening = subscribeOperationsMutations(onMutation);
  // Has a text, but neither of the two fields by which the app recognises success or refusal.
  const reply = { code: 1, message: "تم التسديد" };
  await sandboxControl("fault", { phone, path: "/api/telecom/recharge", kind, reply });
  await workerRequest("/api/telecom/recharge", recharge);
  stopListening();
  // In each case the order may have been carried out, so the log may have an entry that the app
  // doesn't know yet.
  expect(onMutation).toHaveBeenCalledTimes(1);
});

it.each([
  ["/api/telecom/recharge", /نتيجته/],
  ["/api/operations", /^انقطع الاتصال قبل وصول الرد/],
])("says that the reply was lost if the server has got a request to %s twice", async (path, words) => {
  await signInToSandbox();
  // The server has already seen this nonce, so an earlier copy of the request got through and its
  // reply is missing. For the paid path the message has to speak of the order's result; for the
  // other, a broken connection is enough.
  answer({ success: false, code: "NONCE_USED", error: "x" }, 409);
  expect(await workerRequest(path)).toMatchObject({ error: expect.stringMatching(words) });
});

it("a reply tells the server's time", async () => {
  await signInToSandbox();
  expect(isServerTimeKnown()).toBe(true);
});

describe("renewal", () => {
  it("is shared by calls that need it at the same time, and each is repeated with its own id", async () => {
    const { phone } = await signInToSandbox();
    await sandboxControl("expire", { phone });

    const order = { ...recharge, client_trx_id: "order-1" };
    // Both are under way before either is refused. The second path lacks its leading slash, yet
    // the order is found below under the path with one.
    const [sync, paid] = await Promise.all([
      workerRequest("/api/auth/sync"),
      workerRequest("api/telecom/recharge", order),
    ]);

    expect([sync.success, paid.success]).toEqual([true, true]);
    expect(sentTo(RENEWAL)).toHaveLength(1);
    const [first, repeat] = sentTo("/api/telecom/recharge");
    expect(repeat?.body).toBe(first?.body);
    // The id stays the same, so the server sees one order, but the nonce must be new: a nonce that
    // was used before is refused.
    expect(repeat?.headers["X-Nonce"]).not.toBe(first?.headers["X-Nonce"]);
    const [firstSync, repeatedSync] = sentTo("/api/auth/sync");
    // 32 hexadecimal digits come from the secure generator; the fallback id with `-dev-` in it
    // wouldn't match.
    expect(JSON.parse(firstSync!.body).client_trx_id).toMatch(/^req-\d+-[0-9a-f]{32}$/);
    expect(repeatedSync?.body).toBe(firstSync?.body);
  });

  it.each([
    ["/api/telecom/recharge", workerRequest],
    ["/api/voice/generate", workerBinaryRequest],
  ])("during the signing of a request to %s has it signed again, with the same id", async (path, send) => {
    await signInToSandbox();
    // The signature is finished with the old tokens, then the renewal replaces them. `signRequest`
    // sees that the session has changed and goes round its loop again.
    whileSigning(refreshAuthSession);
    // One body serves both paths: the voice path gets `text`, the other the recharge's fields.
    const reply = await send(path, { ...recharge, text: "إعلان", client_trx_id: "order-1" });
    expect(reply).toMatchObject({ success: true });
    // A single entry shows that the request with the outdated signature was never sent.
    expect(sentTo(path).map(({ body }) => JSON.parse(body).client_trx_id)).toEqual(["order-1"]);
  });

  it("isn't repeated if the refusal of an earlier call arrives late", async () => {
    const { phone } = await signInToSandbox();
    await sandboxControl("expire", { phone });
    // Holds the order back for long enough that the call below is refused, renews the tokens and
    // succeeds first.
    await sandboxControl("fault", { phone, path: "/api/telecom/recharge", kind: "delay", delayMs: 150 });
    const late = workerRequest("/api/telecom/recharge", recharge);
    expect(await workerRequest("/api/auth/sync")).toMatchObject({ success: true });
    expect(await late).toMatchObject({ success: true });
    // The late refusal names the old access token. `refreshAuthSession` finds a newer one stored
    // and reports success without asking the server.
    expect(sentTo(RENEWAL)).toHaveLength(1);
  });

  it.each(["cut", "resend"])("is sent once more if its reply is lost (%s)", async (kind) => {
    const { phone } = await signInToSandbox();
    await sandboxControl("expire", { phone });
    await sandboxControl("fault", { phone, path: RENEWAL, kind });
    expect(await workerRequest("/api/telecom/recharge", recharge)).toMatchObject({ success: true });
    // Both faults end as a network error in `sendRenewal`, after which `renew` sends the request
    // one more time.
    expect(sentTo(RENEWAL)).toHaveLength(2);
  });

  it("keeps its id until its reply is stored, however many replies are lost", async () => {
    const { phone } = await signInToSandbox();
    const renewalIds = () => sentTo(RENEWAL).map(({ body }) => JSON.parse(body).client_trx_id as string);
    await sandboxControl("expire", { phone });
    // A renewal is sent at most twice, so four lost replies use up the first two calls. The third
    // call's renewal gets its reply at once, which makes five requests.
    await sandboxControl("fault", { phone, path: RENEWAL, kind: "cut", times: 4 });
    expect(await workerRequest("/api/auth/sync")).toMatchObject({ retryable: true });
    expect(await workerRequest("/api/auth/sync")).toMatchObject({ retryable: true });
    expect(await workerRequest("/api/auth/sync")).toMatchObject({ success: true });
    expect(renewalIds()).toHaveLength(5);
    // The same id lets the server recognise all five as one renewal, although the app never
    // learned of the tokens that it had already issued.
    expect(new Set(renewalIds()).size).toBe(1);

    await sandboxControl("expire", { phone });
    expect(await workerRequest("/api/auth/sync")).toMatchObject({ success: true });
    // The record still holds the five earlier requests, so two different ids mean that the new
    // renewal has drawn its own.
    expect(new Set(renewalIds()).size).toBe(2);
  });

  it("signs out only if the server rejects the session", async () => {
    const { phone } = await signInToSandbox();
    await sandboxControl("expire", { phone });
    // Twice, to cover the renewal and its one repeat.
    await sandboxControl("fault", { phone, path: RENEWAL, kind: "drop", times: 2 });
    const undecided = await workerRequest("/api/auth/sync");
    expect(undecided).toMatchObject({ success: false, retryable: true, network_error: true });
    // Nobody has decided about the session, so the user must stay signed in.
    expect(isDefinitiveSessionRejection(undecided)).toBe(false);

    await sandboxControl("refuse-renewal", { phone });
    const refused = await workerRequest("/api/auth/sync");
    expect(refused).toMatchObject({ success: false, RC: 24, status: 401 });
    expect(isDefinitiveSessionRejection(refused)).toBe(true);
    // The rejection is only passed on; the tokens are still in the store.
    expect(await getAuthSessionStateAsync()).toMatchObject({ hasSession: true });
  });

  it.each([
    ["/api/telecom/recharge", workerRequest],
    ["/api/voice/generate", workerBinaryRequest],
  ])("doesn't make a refused request to %s count as never sent if its repeat fails", async (path, send) => {
    const { phone } = await signInToSandbox();
    await sandboxControl("expire", { phone });
    const { storeSessionAsync } = SarvoSecureSession;
    // The state becomes unreadable just when the renewed tokens are being stored: after the server
    // has refused the first request, but before its repeat is signed.
    jest.spyOn(SarvoSecureSession, "storeSessionAsync").mockImplementationOnce(async (tokens) => {
      jest.spyOn(SarvoSecureSession, "getSessionStateAsync").mockRejectedValue(new Error("locked"));
      return storeSessionAsync(tokens);
    });
    const order = await send(path, recharge);
    expect(order).toMatchObject({ secure_session_unavailable: true });
    // `signRequest` marks the repeat as `unsent`, but the first request did reach the server.
    // `workerBinaryRequest` therefore sets the mark back to false.
    expect(order).not.toMatchObject({ unsent: true });
  });

  it("never repeats an order for another account that has signed in meanwhile", async () => {
    await signInToSandbox();
    // The other account signs in while the refusal is on its way. A repeat would now be signed
    // with that account's tokens and paid from its wallet.
    fetchSpy.mockImplementationOnce(async () => {
      await signInToSandbox();
      return Response.json({ success: false, RC: 24 }, { status: 401 });
    });

    const order = await workerRequest("/api/telecom/recharge", recharge);
    expect(order).toMatchObject({ success: false, retryable: true, session_changed: true });
    expect(sentTo("/api/telecom/recharge")).toHaveLength(1);
  });
});

describe("a change of account", () => {
  it("drops a request that is being signed", async () => {
    await signInToSandbox();
    // The owner changes after the signature is made, so on its next round `signRequest` gives up
    // instead of signing for the new account.
    whileSigning(signInToSandbox);
    const order = await workerRequest("/api/telecom/recharge", recharge);
    // `unsent` may be claimed here, since no copy of the order has left the app.
    expect(order).toMatchObject({ success: false, session_changed: true, unsent: true });
    expect(sentTo("/api/telecom/recharge")).toHaveLength(0);
  });

  it("leaves no request with the previous account's tokens, even before the new ones are stored", async () => {
    await signInToSandbox();
    const { phone, password, unique_id } = await sandboxControl<SandboxAccount>("account");
    const signIn = { phone, password, device_id: "test-phone" };
    // Signing in by hand gives the tokens without storing them, so the test itself can decide when
    // the storing begins.
    const tokens = tokensOf(await workerRequest("/api/auth/login", signIn));
    const { storeSessionAsync } = SarvoSecureSession;
    // Makes the storing last 50 ms, a gap in which the previous account's tokens are still the
    // stored ones.
    jest.spyOn(SarvoSecureSession, "storeSessionAsync").mockImplementationOnce(async (session) => {
      await new Promise((resolve) => setTimeout(resolve, 50));
      return storeSessionAsync(session);
    });
    // Not awaited, so the request below starts within that gap.
    void storeAuthSessionAsync(tokens);
    // The reply names the new account, so the request has waited for its tokens.
    expect(await workerRequest("/api/auth/sync")).toMatchObject({ user: { unique_id } });
  });
});

it.each([
  ["request", () => workerRequest("/api/auth/sync")],
  ["request for bytes", () => workerBinaryRequest("/api/voice/generate", {})],
])(
  "a %s reports a session that the server rejects for good, if its account is still signed in",
  async (_, send) => {
    const onRejected = jest.fn();
    const stopListening = onSessionRejected(onRejected);
    // Status 401 isn't used: it would make `workerBinaryRequest` try a renewal first, whereas 403
    // goes straight to the report.
    const reject = (status: number, meanwhile?: () => Promise<unknown>) =>
      fetchSpy.mockImplementationOnce(async () => {
        await meanwhile?.();
        return Response.json({ RC: 24 }, { status });
      });
    await signInToSandbox();
    // A real rejection, but of an account that is no longer signed in when it arrives.
    reject(403, signInToSandbox);
    await send();
    // With a server failure as its status, the same `RC` doesn't count as a final rejection.
    reject(503);
    await send();
    expect(onRejected).not.toHaveBeenCalled();
    reject(403);
    await send();
    expect(onRejected).toHaveBeenCalledTimes(1);
    stopListening();
  },
);

describe("failed requests", () => {
  it("an unknown outcome isn't reported as a refusal", async () => {
    const { phone } = await signInToSandbox();
    const path = "/api/auth/sync";
    await sandboxControl("fault", { phone, path, kind: "cut" });
    // `timeout: false` tells a broken connection from a reply that took too long.
    expect(await workerRequest(path)).toMatchObject({
      success: false,
      network_error: true,
      timeout: false,
      endpoint: path,
    });

    await sandboxControl("fault", { phone, path, kind: "html" });
    expect(await workerRequest(path)).toMatchObject({
      success: false,
      status: 502,
      error: "استجابة غير صالحة من السيرفر.",
    });

    // The headers and the start of the JSON arrive, then the stream fails. That has to count as a
    // lost reply, not as an invalid one.
    const broken = new ReadableStream({
      pull(body) {
        body.enqueue(new TextEncoder().encode('{"success":'));
        body.error(new TypeError("terminated"));
      },
    });
    fetchSpy.mockImplementationOnce(async () => new Response(broken));
    expect(await workerRequest(path)).toMatchObject({ success: false, network_error: true });
  });

  it("a paid order is reported as paid even if a listener fails", async () => {
    await signInToSandbox();
    jest.spyOn(console, "warn").mockImplementation();
    const heard = jest.fn();
    // The failing listener comes first, so the second is reached only if the error is caught
    // between them.
    const stops = [
      subscribeOperationsMutations(() => {
        throw new Error("broken listener");
      }),
      subscribeOperationsMutations(heard),
    ];

    const paid = await workerRequest("/api/telecom/recharge", recharge);
    stops.forEach((stop) => stop());

    expect(paid.success).toBe(true);
    // The recharge path has `hasReference` set, so the reference is copied to the fields that the
    // screens read.
    expect(paid.receiptNo).toBe(paid.operationRef);
    // The category is the one given for the path in `PAID_PATHS`; the phone is that of the order.
    expect(heard).toHaveBeenCalledWith(expect.objectContaining({ category: "telecom", phone: "771234567" }));
  });

  it("if the session can't be read, only requests that need none are sent", async () => {
    jest.spyOn(SarvoSecureSession, "getSessionStateAsync").mockRejectedValue(new Error("locked"));
    // This path isn't among `PUBLIC_AUTH_ENDPOINTS`, so it is held back rather than sent as if
    // nobody were signed in.
    expect(await workerRequest("/api/home/config", {}, "GET")).toMatchObject({
      secure_session_unavailable: true,
    });
    // Has to stand before the sign-in request, which does call `fetch`.
    expect(fetchSpy).not.toHaveBeenCalled();
    // A refusal with an `RC` can only come from the server, which shows that the request was sent.
    expect(await workerRequest("/api/auth/login", { phone: "1" })).toMatchObject({ success: false, RC: 5 });
  });

  it("nothing is sent without a nonce from the signer", async () => {
    jest.spyOn(SarvoSecureSession, "signRequestAsync").mockResolvedValue({
      authMode: "public",
      headers: { "X-Signature": "s", "X-Body-Hash": "h", "X-Nonce": " " },
    });
    expect(await workerRequest("/api/auth/login")).toMatchObject({ network_error: true, timeout: false });
    expect(fetchSpy).not.toHaveBeenCalled();
  });
});

describe("forms of a reply", () => {
  // Signed out, so that the cases with `RC` 24 have no session to renew.
  beforeAll(() => clearAuthSessionAsync());

  const worker_url = process.env.EXPO_PUBLIC_WORKER_URL;
  const rejected = "الجلسة غير موثوقة. يرجى تسجيل الدخول من جديد.";

  // `RC` keeps the type in which it came, `"24"` or 24. A POST that is refused or undecided with
  // status 200 gets an `error` text, while the GET reply with `RC` 5 gains only `worker_url`. An
  // `error` that is present but null is left as it is.
  it.each([
    [
      "rejected session",
      "POST",
      403,
      { RC: "24" },
      { success: false, RC: "24", status: 403, httpStatus: 403, error: rejected, worker_url },
    ],
    [
      "rejection before HTTP failure",
      "GET",
      500,
      { RC: 24, RD: "x" },
      { success: false, RC: 24, RD: "x", status: 500, httpStatus: 500, error: "x", worker_url },
    ],
    [
      "HTTP failure",
      "GET",
      503,
      {},
      {
        success: false,
        RC: undefined,
        status: 503,
        httpStatus: 503,
        error: "فشل الاتصال بالسيرفر: 503",
        worker_url,
      },
    ],
    ["GET", "GET", 200, { success: false, RC: 5 }, { success: false, RC: 5, worker_url }],
    ["done", "POST", 200, { RC: "1" }, { success: true, RC: "1", worker_url }],
    [
      "refused with its own text",
      "POST",
      200,
      { RC: 0, RD: "الرصيد غير كافٍ" },
      { success: false, RC: 0, RD: "الرصيد غير كافٍ", error: "الرصيد غير كافٍ", worker_url },
    ],
    [
      "refused with an empty error",
      "POST",
      200,
      { RC: 0, error: null, RD: "x" },
      { success: false, RC: 0, RD: "x", error: null, worker_url },
    ],
    [
      "neither done nor refused",
      "POST",
      200,
      {},
      {
        success: false,
        RC: undefined,
        error: "فشل تنفيذ الطلب في النظام.",
        worker_url,
        undecided: true,
      },
    ],
  ])("%s", async (_name, method, status, body, expected) => {
    answer(body, status);
    // `toEqual` treats an undefined field as absent but fails on any other extra field, so each
    // row lists the complete reply.
    expect(await workerRequest("/api/home/config", {}, method)).toEqual(expected);
  });

  it("signs the path and sends the query", async () => {
    const sign = jest.spyOn(SarvoSecureSession, "signRequestAsync");
    answer({ success: true });
    // The lower-case method has to reach the signer in capitals.
    await workerRequest("/api/crypto/v2/operations?limit=20", {}, "get");
    // The signature covers the path without its query, and a GET has an empty body even though
    // `{}` was passed.
    expect(sign.mock.calls[0]?.[0]).toMatchObject({
      method: "GET",
      endpoint: "/api/crypto/v2/operations",
      bodyString: "",
    });
    expect(sentTo("/api/crypto/v2/operations?limit=20")).toHaveLength(1);
  });
});
