/*
 * Stands between the request code and the secure session's bridge: it reads the session's state
 * without ever rejecting, and has requests and renewals signed. Errors of the two signing methods
 * do reach the caller.
 */
import { getAuthSessionStateAsync } from "../session/secureSession";
import {
  buildSecureRefreshRequestAsync,
  buildSecureRequestHeadersAsync,
  type AuthMode,
  type HeaderMap,
  type SessionState,
} from "../session/secureSessionBridge";

/**
 * `available: false` tells a session that can't be read from one that doesn't exist; `signRequest`
 * holds back non-public requests for the former.
 */
const UNAVAILABLE_STATE: SessionState = {
  available: false,
  hasSession: false,
  hasRefreshToken: false,
  accessToken: null,
  storedAt: 0,
  storageSchema: 0,
  migrated: false,
};

/** The session's state, or the unavailable one when it cannot be read. */
export async function getSafeSessionState(): Promise<SessionState> {
  return getAuthSessionStateAsync().catch(() => UNAVAILABLE_STATE);
}

export async function buildSignedHeaders(request: {
  method: string;
  signEndpoint: string;
  bodyString: string;
  clientId: string;
  authMode?: AuthMode;
}): Promise<HeaderMap> {
  const { signEndpoint, ...rest } = request;
  // The bridge calls the signed path `endpoint`.
  return (await buildSecureRequestHeadersAsync({ ...rest, endpoint: signEndpoint })).headers;
}

export async function buildRefreshRequest(request: {
  method?: string;
  signEndpoint: string;
  clientId: string;
}): Promise<{ bodyString: string; headers: HeaderMap }> {
  const { method = "POST", signEndpoint, clientId } = request;
  return buildSecureRefreshRequestAsync({ method, endpoint: signEndpoint, clientId });
}
