/*
 * Checks the assembled `API` object from the outside: what its calls send, how they read replies,
 * and what a sign-in or sign-out leaves in storage. Most cases replace one layer, either
 * `workerRequest` for the bodies and replies, `fetch` for raw audio, or `storage.setItem` for a
 * failing disk. The others sign in to the sandbox and use the session they get. Session and
 * storage outlive a test, so one that needs a signed-out start clears the session itself.
 */
import { storage } from "../platform/storage";
import { API, CONFIG } from "./api";
import { subscribeOperationsMutations } from "./operations/mutations";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "./testing/sandbox";

// The spies sit on shared objects and would otherwise answer the calls of the next test.
afterEach(() => {
  jest.restoreAllMocks();
});

type Call = () => Promise<unknown>;

describe("bodies", () => {
  // Each row holds a call, the path it must use and the body it must send. Ids and texts are
  // trimmed, empty ones are left out, and fields that the call doesn't know, such as `price`, are
  // dropped.
  it.each<[Call, string, object]>([
    [() => API.getSmmCatalog(0), "/api/smm/catalog", { categoryId: 0 }],
    [() => API.getSmmCatalog(null), "/api/smm/catalog", {}],
    [() => API.getSmmOrders(), "/api/smm/orders", { limit: 20, offset: 0 }],
    [
      () => API.createSmmQuote({ serviceId: 3, quantity: 100, ...{ price: 1 } }),
      "/api/smm/quote",
      { serviceId: 3, quantity: 100 },
    ],
    [() => API.ozmoStoreOrders("", "next"), "/api/ozmostore/orders", { cursor: "next" }],
    [() => API.ozmoStoreOrders(7, "next"), "/api/ozmostore/orders", { orderId: 7 }],
    [
      () => API.getAiMusicAssistantCatalog({ refresh: "true" as unknown as boolean }),
      "/api/music/assistant/catalog",
      {},
    ],
    [
      () => API.verifyPlayer(" 5 ", 12, { server_id: " eu ", zoneId: "" }),
      "/api/digital/player/verify",
      { gameId: "5", playerId: "12", serverId: "eu" },
    ],
    [() => API.musicPoints("status", { id: 1 }), "/api/music/points/status", { id: 1 }],
  ])("%s", async (call, path, body) => {
    // Replacing the property is enough, since the endpoints look `workerRequest` up at every call.
    const send = jest.spyOn(API, "workerRequest").mockResolvedValue({ success: true });
    await call();
    expect(send.mock.calls).toEqual([[path, expect.anything(), undefined]]);
    // The round trip through JSON drops undefined fields, as sending would, so an empty object
    // means that nothing is sent.
    expect(JSON.parse(JSON.stringify(send.mock.calls[0]?.[1]))).toEqual(body);
  });

  // The casts let values past the types that could still come at run time. Unknown actions reject,
  // whereas an advert with a blank text resolves to a failed reply; in neither case may a request
  // go out.
  it("refuses unknown actions and an advert without a text", async () => {
    const fetchSpy = jest.spyOn(globalThis, "fetch");
    await expect(API.musicPoints("../auth" as "status")).rejects.toThrow("الإجراء غير متاح.");
    await expect(API.musicComposition("delete" as "check")).rejects.toThrow("إجراء غير صالح.");
    expect(await API.quoteAiVoiceAd({ text: "  " })).toMatchObject({ success: false });
    expect(await API.generateAiVoiceAd({ text: "  ", client_trx_id: "ad" })).toMatchObject({
      success: false,
    });
    expect(fetchSpy).not.toHaveBeenCalled();
  });
});

it("reports a refused player as unknown", async () => {
  // The request itself succeeded, but `valid: false` must turn the whole result into a failure.
  jest.spyOn(API, "workerRequest").mockResolvedValue({ success: true, valid: false, error: "لا يوجد لاعب" });
  expect(await API.verifyPlayer(1, 2)).toEqual({ success: false, valid: false, error: "لا يوجد لاعب" });
});

describe("voice adverts", () => {
  function answerAudio(bytes: number, headers: Record<string, string>) {
    // 65 is the code of "A", which the comparison of the decoded audio relies on.
    const audio = new Uint8Array(bytes).fill(65);
    const reply = new Response(audio, { headers: { "content-type": "audio/mpeg", ...headers } });
    jest.spyOn(globalThis, "fetch").mockResolvedValueOnce(reply);
  }

  it("come with their price, a safe file name and megabytes of audio", async () => {
    // The faked reply serves just the next fetch, so it is set up after the sign-in.
    await signInToSandbox();
    // One byte more than a multiple of three, so the base64 text has to end with padding.
    answerAudio(3_000_001, {
      "x-order-id": "V9",
      "x-chars": "12",
      "content-disposition": 'attachment; filename="my ad/x.mp3"; size=3',
    });
    const onMutation = jest.fn();
    const stop = subscribeOperationsMutations(onMutation);
    const advert = await API.generateAiVoiceAd({ text: "إعلان", voiceCode: "a", client_trx_id: "ad" });
    stop();

    // The space and the slash in the file name become underscores, and the parameter after it is
    // ignored. With no price header, the price is 0.
    expect(advert).toMatchObject({
      success: true,
      audioBytes: 3_000_001,
      fileName: "my_ad_x.mp3",
      chars: 12,
      price: 0,
    });
    const base64 = (advert as { base64Audio: string }).base64Audio;
    expect(Buffer.from(base64, "base64").equals(Buffer.alloc(3_000_001, "A"))).toBe(true);
    expect(onMutation).toHaveBeenCalledWith(
      expect.objectContaining({ category: "ai_voice", operationRef: "V9" }),
    );
  });

  it("are reported as paid even if the audio is empty", async () => {
    await signInToSandbox();
    // The order number shows that the order exists, so listeners must hear of it although the
    // caller gets a failure.
    answerAudio(0, { "x-order-id": "V10" });
    const onMutation = jest.fn();
    const stop = subscribeOperationsMutations(onMutation);
    expect(await API.generateAiVoiceAd({ text: "إعلان", client_trx_id: "ad" })).toMatchObject({
      success: false,
    });
    stop();
    expect(onMutation).toHaveBeenCalledTimes(1);
  });
});

describe("session", () => {
  it("is stored with the user at sign-in, and both are deleted at sign-out", async () => {
    const { unique_id } = await signInToSandbox();
    expect(await API.getToken()).toBeTruthy();
    expect(JSON.parse((await storage.getItem(CONFIG.USER_INFO_KEY)) ?? "")).toMatchObject({ unique_id });

    await API.authLogout();
    expect([
      await API.hasSession(),
      await API.getToken(),
      await storage.getItem(CONFIG.USER_INFO_KEY),
    ]).toEqual([false, null, null]);
  });

  // The first reply lacks a refresh token, so no session may be made of it. The second is refused
  // by the server, whose own message has to reach the user.
  it.each([
    [{ success: true, token: "t", session_secret: "s" }, "تعذر إنشاء جلسة آمنة"],
    [{ success: false, RC: 22, error: "بانتظار الموافقة" }, "بانتظار الموافقة"],
  ])("is not opened by %j", async (reply, error) => {
    // An earlier test may have left a session, which would spoil the last check.
    await API.clearSession();
    jest.spyOn(API, "workerRequest").mockResolvedValue(reply);
    expect(await API.authLogin("771234567", "secret123", "d")).toMatchObject({
      success: false,
      error: expect.stringContaining(error) as string,
    });
    expect(await API.hasSession()).toBe(false);
  });

  it("is opened even if the connection broke after the server had accepted the sign-in", async () => {
    const { phone, password } = await sandboxControl<SandboxAccount>("account");
    await sandboxControl("fault", { path: "/api/auth/login", phone, kind: "resend" });
    // A single `authLogin` has to succeed; the caller doesn't try again.
    expect(await API.authLogin(phone, password, "d")).toMatchObject({ success: true });
  });

  it("is never stored beside the last user, and not kept if the new one can't be stored", async () => {
    await signInToSandbox();
    const usersBefore: unknown[] = [];
    // Notes the user found in storage just before the new one is written, then fails that write.
    // Writes to other keys are skipped silently.
    jest.spyOn(storage, "setItem").mockImplementation(async (key) => {
      if (key !== CONFIG.USER_INFO_KEY) return;
      usersBefore.push(await storage.getItem(key));
      throw new Error("full");
    });
    await expect(signInToSandbox()).rejects.toThrow("full");
    // Null means that the previous user was removed before the new one was due to be written.
    expect(usersBefore).toEqual([null]);
    expect(await API.hasSession()).toBe(false);
  });
});
