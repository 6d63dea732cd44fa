import { createSingleFlight } from "../../lib/singleFlight";
import { asRecord, parseJson } from "../../lib/values";
import { isCopyRefused, isDone, type ReplyEnvelope } from "../replies";
import { captureSession } from "../session/owner";
import {
  deferredSessionResponse,
  getAuthSessionEpoch,
  isDefinitiveSessionRejection,
  storeAuthSessionAsync,
  tokensOf,
  untilSessionStored,
} from "../session/secureSession";
import { CONFIG, getWorkerBaseUrl } from "./config";
import { fetchWithTimeout } from "./fetchWithTimeout";
import { REQUEST_TIMEOUT_MS } from "./paths";
import { buildRefreshRequest, getSafeSessionState } from "./signing";

const REFRESH_ENDPOINT = "/api/auth/refresh";

const singleFlight = createSingleFlight();

/** The access token that the server has refused, until a new one is stored. */
let refusedToken = "";

/** Such a token isn't sent again: if its renewal fails, it is certain that the request never reached the server. */
export const isRefusedToken = (token: string): boolean => token !== "" && token === refusedToken;

/**
 * Renews the session's tokens. Callers that ask meanwhile get the running renewal's result. The reply is a success, a
 * deferred one (nothing was decided), or the definitive rejection, after which the app signs the user out. The tokens
 * aren't deleted here. `refused` is the access token that the server refused: if a newer one is already stored, there is
 * no second renewal, which would invalidate it.
 */
export function refreshAuthSession(refused = ""): Promise<ReplyEnvelope> {
  if (refused) refusedToken = refused;
  return singleFlight("renewal", async () => {
    const token = refused && (await getSafeSessionState()).accessToken?.trim();
    const reply = token && token !== refused ? renewed(token) : await renew();
    if (reply.success === true) refusedToken = "";
    return reply;
  });
}

function renewed(token: string): ReplyEnvelope {
  return { success: true, RC: 1, auth: { token, nativeSession: true } };
}

async function renew(): Promise<ReplyEnvelope> {
  // Until a new sign-in is stored, the previous account's tokens would be renewed.
  await untilSessionStored();
  const isSameSession = captureSession();
  const reply = await sendRenewal(isSameSession);
  // If only the reply was lost, the server has replaced the tokens. The same request, with the same id, brings them.
  return reply.network_error && isSameSession() ? sendRenewal(isSameSession) : reply;
}

async function sendRenewal(isSameSession: () => boolean): Promise<ReplyEnvelope> {
  let request;
  try {
    request = await buildRefreshRequest({ signEndpoint: REFRESH_ENDPOINT, clientId: CONFIG.CLIENT_ID });
  } catch {
    return deferredSessionResponse({ refresh_unavailable: true });
  }
  if (!isSameSession()) return deferredSessionResponse({ session_changed: true });

  try {
    const { ok, status, body } = await fetchWithTimeout(
      getWorkerBaseUrl() + REFRESH_ENDPOINT,
      { method: "POST", headers: request.headers, body: request.bodyString },
      REQUEST_TIMEOUT_MS,
      async (reply) => ({
        ok: reply.ok,
        status: reply.status,
        body: asRecord(parseJson(await reply.text())),
      }),
    );

    // The HTTP client has sent the request twice, and the reply to the first copy was lost.
    if (isCopyRefused(body)) return deferredSessionResponse({ network_error: true });
    if (!ok || !isDone(body)) {
      if (!isDefinitiveSessionRejection({ ...body, status })) return deferredSessionResponse({ status });
      if (!isSameSession()) return deferredSessionResponse({ session_changed: true });
      return { success: false, RC: 24, status, error: "انتهت الجلسة. يرجى تسجيل الدخول مجددًا." };
    }

    const { accessToken, sessionSecret, refreshToken } = tokensOf(body);
    if (!accessToken || !sessionSecret) return deferredSessionResponse({ invalid_response: true });
    if (!isSameSession()) return deferredSessionResponse({ session_changed: true });

    const stored = await storeAuthSessionAsync({
      accessToken,
      sessionSecret,
      refreshToken,
      keepExistingRefresh: !refreshToken,
      isRefresh: true,
    });
    if (stored.sessionEpoch !== getAuthSessionEpoch()) {
      return deferredSessionResponse({ session_changed: true });
    }
    return renewed(accessToken);
  } catch {
    return deferredSessionResponse({ network_error: true });
  }
}
