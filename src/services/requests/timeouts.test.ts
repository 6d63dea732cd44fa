/*
 * Tests the time limits: which one a path gets, and that silence in the middle of a body ends an
 * exchange just as a missing reply does. The replies are streams that stall or trickle, with
 * limits of 50 or 150 ms to keep the tests short.
 */
import type { HttpReply } from "../../platform/http";
import { isUncertain } from "../replies";
import { signInToSandbox } from "../testing/sandbox";
import { fetchWithTimeout, RequestTimeoutError } from "./fetchWithTimeout";
import { getRequestTimeoutMs } from "./paths";
import { refreshAuthSession } from "./renewal";
import { workerBinaryRequest } from "./workerBinaryRequest";

/**
 * Jest moves `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with `mock`.
 */
let mockTimeoutMs = 25_000;
jest.mock("./paths", () => ({
  ...jest.requireActual<object>("./paths"),
  // A getter, so that a test can change the limit after `renewal.ts` has been loaded.
  get REQUEST_TIMEOUT_MS() {
    return mockTimeoutMs;
  },
}));

const address = process.env.EXPO_PUBLIC_WORKER_URL!;

/** Headers arrive, the body never ends, and cancelling changes nothing. */
function answerWithoutEnd(init: ResponseInit = {}) {
  // One piece is queued and the stream is never closed, so a reader waits for the rest without
  // end.
  const body = new ReadableStream({ start: (open) => open.enqueue(new Uint8Array([123])) });
  jest.spyOn(globalThis, "fetch").mockImplementationOnce(async () => new Response(body, init));
}

afterEach(() => {
  jest.restoreAllMocks();
});

// The first path isn't marked slow in `PAID_PATHS`; it gets its limit from the prefix
// `/api/music/`. The last matches no rule.
it.each([
  ["/api/music/points/create", 180_000],
  ["/api/telecom/recharge", 120_000],
  ["/api/finance/report", 45_000],
  ["/api/telecom/offers", 25_000],
])("%s may take %i ms", (path, limit) => {
  expect(getRequestTimeoutMs(path)).toBe(limit);
});

const readText = (reply: HttpReply) => reply.text();

it("covers the reading of the body", async () => {
  answerWithoutEnd();
  await expect(fetchWithTimeout(address, {}, 50, readText)).rejects.toThrow(RequestTimeoutError);
});

/**
 * 15 bytes in UTF-8, 80 times: 1200 bytes. In pieces of 101 bytes that makes 12 pieces and at
 * least 240 ms, longer than the limit of 150 ms. The third piece ends at byte 303, inside a
 * letter.
 */
const LIST = "شحن رصيد".repeat(80);

/** Sends this many bytes every 20 ms. */
function answerInPieces(text: string, size: number) {
  const bytes = new TextEncoder().encode(text);
  let sent = 0;
  const body = new ReadableStream({
    async pull(stream) {
      await new Promise((resolve) => setTimeout(resolve, 20));
      // The start is read before the second argument moves `sent` on, so each slice begins where
      // the last one ended.
      stream.enqueue(bytes.slice(sent, (sent += size)));
      if (sent >= bytes.length) stream.close();
    },
  });
  jest.spyOn(globalThis, "fetch").mockResolvedValueOnce(new Response(body));
  return fetchWithTimeout(address, {}, 150, readText);
}

it("waits for a slow reply while pieces of it arrive", async () => {
  expect(await answerInPieces(LIST, 101)).toBe(LIST);
});

it("gives up on a reply that comes byte by byte", async () => {
  // 15 pieces, 20 ms apart: no gap comes near 150 ms, yet the exchange must end, because so few
  // bytes don't count as progress.
  await expect(answerInPieces("شحن رصيد", 1)).rejects.toThrow(RequestTimeoutError);
});

it("ends a renewal whose reply breaks off, so that the next call can renew", async () => {
  await signInToSandbox();
  // Two stalled replies, since `renew` sends the request once more after a network error.
  answerWithoutEnd();
  answerWithoutEnd();
  mockTimeoutMs = 50;
  expect(await refreshAuthSession()).toMatchObject({ retryable: true, network_error: true });
  mockTimeoutMs = 25_000;
  expect(await refreshAuthSession()).toMatchObject({ success: true });
});

it("covers the bytes of an audio reply", async () => {
  await signInToSandbox();
  answerWithoutEnd({ headers: { "content-type": "audio/mpeg" } });
  const reply = await workerBinaryRequest("/api/voice/generate", {}, { timeoutMs: 50 });
  expect(reply).toMatchObject({ success: false, network_error: true, timeout: true });
  // The server may have carried out the order although its reply never ended.
  expect(isUncertain(reply)).toBe(true);
});

it("sends only to addresses that the app accepts", async () => {
  const fetchSpy = jest.spyOn(globalThis, "fetch");
  await expect(fetchWithTimeout("http://sarvo.example/api", {}, 50, readText)).rejects.toThrow(
    "ADDRESS_NOT_ACCEPTED",
  );
  // The address is checked before anything is sent.
  expect(fetchSpy).not.toHaveBeenCalled();
});
