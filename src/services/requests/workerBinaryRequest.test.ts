/*
 * Tests the request for raw bytes from signing to the returned reply. `answerVoice` feeds prepared
 * replies to the voice path and records the bodies sent there, while sign-in and renewal use the
 * sandbox. The cases cover the repeat after a renewal, the text taken from failed replies, a body
 * that is cut short and a missing session.
 */
import { clearAuthSessionAsync } from "../session/secureSession";
import { signInToSandbox } from "../testing/sandbox";
import { workerBinaryRequest } from "./workerBinaryRequest";

const PATH = "/api/voice/generate";
const AUDIO = { acceptContentTypePrefix: "audio/" };

/** Answers the requests to the voice path one after another; everything else reaches the server. */
function answerVoice(...replies: Response[]) {
  // Kept before the spy is installed, so that requests to other paths can be passed on without
  // running into the mock again.
  const realFetch = globalThis.fetch;
  const bodies: string[] = [];
  jest.spyOn(globalThis, "fetch").mockImplementation((address, init) => {
    if (!String(address).endsWith(PATH)) return realFetch(address, init);
    bodies.push(String(init?.body));
    // Once the prepared replies are used up, a further request fails instead of reaching the
    // server.
    return Promise.resolve(replies.shift() ?? Response.error());
  });
  return bodies;
}

const expired = () => Response.json({ RC: 24 }, { status: 401 });
/**
 * The capitals matter: the type is compared in lower case but returned as it came.
 */
const audio = () => new Response(new Uint8Array([1, 2, 3]), { headers: { "content-type": "Audio/MPEG" } });

afterEach(() => {
  jest.restoreAllMocks();
});

it("repeats the very same request once after a renewal", async () => {
  await signInToSandbox();
  // Two replies for each call below. In the second call the repeat is refused too, and since it
  // runs with `mayRenew` false, that refusal is the result.
  const bodies = answerVoice(expired(), audio(), expired(), expired());

  const reply = await workerBinaryRequest(PATH, { text: "إعلان" }, AUDIO);
  expect(reply).toMatchObject({ success: true, contentType: "Audio/MPEG" });
  // Equal bodies mean an equal `client_trx_id`, by which the server recognises the repeat.
  expect(bodies[1]).toBe(bodies[0]);

  expect(await workerBinaryRequest(PATH, {}, AUDIO)).toMatchObject({ success: false, RC: 24, status: 401 });
  expect(bodies).toHaveLength(4);
});

it.each([
  [Response.json({ RD: "", error: "الرصيد غير كافٍ" }), { error: "الرصيد غير كافٍ", status: 200 }],
  [new Response("", { status: 500 }), { error: "تعذر تنفيذ الطلب. رمز الخطأ: 500", status: 500 }],
  [new Response("busy", { status: 503 }), { error: "busy", status: 503 }],
  // The page of a network's sign-in doesn't tell whether the advert was paid.
  [new Response("<html>"), { error: "تعذر تنفيذ الطلب. رمز الخطأ: 200", invalid_response: true }],
  [new Response("<p>الوصول مرفوض", { status: 403 }), { error: "تعذر تنفيذ الطلب. رمز الخطأ: 403" }],
])("gives the text of a reply without audio", async (response, expected) => {
  await signInToSandbox();
  answerVoice(response);
  expect(await workerBinaryRequest(PATH, {}, AUDIO)).toMatchObject({ success: false, ...expected });
});

it("a truncated reply counts as a broken connection", async () => {
  await signInToSandbox();
  // 300 bytes of the announced 900, and no `content-encoding` that could explain the difference.
  const headers = { "content-type": "audio/mpeg", "content-length": "900" };
  answerVoice(new Response(new Uint8Array(300), { headers }));
  expect(await workerBinaryRequest(PATH, {}, AUDIO)).toMatchObject({ success: false, network_error: true });
});

it("sends nothing without a session", async () => {
  await clearAuthSessionAsync();
  // The audio is ready, so the call would succeed if it were sent.
  const bodies = answerVoice(audio());
  const reply = await workerBinaryRequest(PATH, {});
  expect(reply).toEqual({ success: false, RC: 24, error: "انتهت الجلسة. يرجى تسجيل الدخول مجددًا." });
  expect(bodies).toHaveLength(0);
});
