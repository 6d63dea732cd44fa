import { createSingleFlight } from "../../lib/singleFlight";
import { asRecord } from "../../lib/values";
import { isDone, type ReplyEnvelope } from "../replies";
import { captureSession } from "../session/owner";
import {
  deferredSessionResponse,
  getAuthSessionEpoch,
  isDefinitiveSessionRejection,
  storeAuthSessionAsync,
  tokensOf,
} from "../session/secureSession";
import { CONFIG, getWorkerBaseUrl } from "./config";
import { fetchWithTimeout } from "./fetchWithTimeout";
import { REQUEST_TIMEOUT_MS } from "./paths";
import { buildRefreshRequest, getSafeSessionState } from "./signing";

const REFRESH_ENDPOINT = "/api/auth/refresh";

const singleFlight = createSingleFlight();

/**
 * Renews the session's tokens. Callers that ask meanwhile get the running renewal's result. The reply is a success, a
 * deferred one (nothing was decided), or the definitive rejection, after which the app signs the user out. The tokens
 * aren't deleted here. `refusedToken` is the access token that the server refused: if a newer one is already stored,
 * there is no second renewal, which would invalidate it.
 */
export function refreshAuthSession(refusedToken = ""): Promise<ReplyEnvelope> {
  return singleFlight("renewal", async () => {
    const token = refusedToken && (await getSafeSessionState()).accessToken?.trim();
    return token && token !== refusedToken ? renewed(token) : renew();
  });
}

function renewed(token: string): ReplyEnvelope {
  return { success: true, RC: 1, auth: { token, nativeSession: true } };
}

async function renew(): Promise<ReplyEnvelope> {
  const isSameSession = captureSession();

  let request;
  try {
    request = await buildRefreshRequest({ signEndpoint: REFRESH_ENDPOINT, clientId: CONFIG.CLIENT_ID });
  } catch {
    return deferredSessionResponse({ refresh_unavailable: true });
  }

  try {
    const { ok, status, body } = await fetchWithTimeout(
      getWorkerBaseUrl() + REFRESH_ENDPOINT,
      { method: "POST", headers: request.headers, body: request.bodyString },
      REQUEST_TIMEOUT_MS,
      async (reply) => ({
        ok: reply.ok,
        status: reply.status,
        body: asRecord(await reply.json().catch(() => null)),
      }),
    );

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
