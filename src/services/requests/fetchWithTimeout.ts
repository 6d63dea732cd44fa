import { watchSilence } from "../../lib/watchSilence";
import { acceptsAddress } from "../../platform/buildSettings";
import { httpFetch, withPieceListener, type HttpReply } from "../../platform/http";

/** The error of an exchange in which nothing arrived for too long. */
export class RequestTimeoutError extends Error {
  constructor() {
    super("The request took too long.");
    this.name = "AbortError";
  }
}

/**
 * Sends the request and reads the whole reply with `consume`. The time-out limits silence: the wait for the reply, then
 * for each piece of its body.
 */
export async function fetchWithTimeout<T>(
  address: string,
  init: RequestInit,
  timeoutMs: number,
  consume: (reply: HttpReply) => T | Promise<T>,
): Promise<T> {
  if (!acceptsAddress(address)) throw new Error("ADDRESS_NOT_ACCEPTED");

  const cancellation = new AbortController();
  let silence: ReturnType<typeof watchSilence> | undefined;
  // `exchange` may never end: some HTTP clients go on reading a body after the request was aborted.
  const timeout = new Promise<never>((_, reject) => {
    silence = watchSilence(timeoutMs, () => {
      reject(new RequestTimeoutError());
      cancellation.abort();
    });
  });
  const exchange = async () => {
    const reply = await httpFetch(address, { ...init, signal: cancellation.signal });
    silence?.noteBytes();
    return consume(withPieceListener(reply, ({ length }) => silence?.noteBytes(length)));
  };

  try {
    return await Promise.race([exchange(), timeout]);
  } finally {
    silence?.stop();
  }
}
