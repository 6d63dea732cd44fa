import type { ReplyEnvelope } from "../replies";
import { captureSession } from "../session/owner";
import { deferredSessionResponse, untilSessionStored } from "../session/secureSession";
import type { HeaderMap } from "../session/secureSessionBridge";
import { CONFIG } from "./config";
import { PUBLIC_AUTH_ENDPOINTS } from "./paths";
import { isRefusedToken, refreshAuthSession } from "./renewal";
import { buildSignedHeaders, getSafeSessionState } from "./signing";

interface RequestToSign {
  method: string;
  path: string;
  bodyString: string;
  /** Whether the account that makes the request is still signed in. */
  isSameOwner: () => boolean;
  mayRenew: boolean;
}

interface SignedRequest {
  headers: HeaderMap;
  /** Empty if none is stored. */
  accessToken: string;
  hasSession: boolean;
}

/**
 * Signs a request with the current tokens, and again if they are renewed meanwhile. Never uses another account's tokens.
 * Returns the reply instead if the request can't be sent. Rejects if the signer does.
 */
export async function signRequest(
  request: RequestToSign,
): Promise<SignedRequest | { unsendable: ReplyEnvelope }> {
  const { method, path, bodyString, isSameOwner, mayRenew } = request;
  const isPublic = PUBLIC_AUTH_ENDPOINTS.has(path);
  const unsendable = (reply: ReplyEnvelope) => ({ unsendable: { ...reply, unsent: true } });

  for (;;) {
    // Until new tokens are stored, the signer would use the previous ones.
    await untilSessionStored();
    if (!isSameOwner()) return unsendable(deferredSessionResponse({ session_changed: true }));
    const isSameSession = captureSession();

    const state = await getSafeSessionState();
    if (!state.available && !isPublic) {
      return unsendable(deferredSessionResponse({ secure_session_unavailable: true }));
    }
    const accessToken = (state.accessToken ?? "").trim();
    const hasSession = state.hasSession && accessToken !== "";

    if (mayRenew && !isPublic && isRefusedToken(accessToken)) {
      const renewal = await refreshAuthSession(accessToken);
      if (isSameOwner() && renewal.success !== true) return unsendable(renewal);
      continue;
    }

    const headers = await buildSignedHeaders({
      method,
      signEndpoint: path,
      bodyString,
      clientId: CONFIG.CLIENT_ID,
      authMode: hasSession && !isPublic ? "session" : "public",
    });
    if (isSameSession()) return { headers, accessToken, hasSession };
  }
}
