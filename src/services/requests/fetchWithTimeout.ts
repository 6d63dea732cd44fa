import { acceptsAddress } from "../../platform/buildSettings";
import { httpFetch } from "../../platform/http";
import { REQUEST_TIMEOUT_MS } from "./paths";

/** The cancellation of an exchange that took too long. */
export class RequestTimeoutError extends Error {
  constructor() {
    super("The request took too long.");
    this.name = "AbortError";
  }
}

type Consume<T> = (reply: Response) => T | Promise<T>;

/** The time-out also covers `consume`, which therefore is where the body must be read. */
export function fetchWithTimeout(address: string, init?: RequestInit, timeoutMs?: number): Promise<Response>;
export function fetchWithTimeout<T>(
  address: string,
  init: RequestInit | undefined,
  timeoutMs: number | undefined,
  consume: Consume<T>,
): Promise<T>;
export async function fetchWithTimeout(
  address: string,
  init: RequestInit = {},
  timeoutMs = REQUEST_TIMEOUT_MS,
  consume: Consume<unknown> = (reply) => reply,
): Promise<unknown> {
  if (!acceptsAddress(address)) throw new Error("ADDRESS_NOT_ACCEPTED");

  const cancellation = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  // Raced, because a client may leave the reading of a body running when it is cancelled.
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new RequestTimeoutError());
      cancellation.abort();
    }, timeoutMs);
  });
  const exchange = async () => consume(await httpFetch(address, { ...init, signal: cancellation.signal }));

  try {
    return await Promise.race([exchange(), timeout]);
  } finally {
    clearTimeout(timer);
  }
}
