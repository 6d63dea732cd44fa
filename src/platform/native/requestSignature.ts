import { hmac } from "@noble/hashes/hmac.js";
import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";

export interface RequestToSign {
  method: string;
  /** The address's path without its query. */
  path: string;
  /** Exactly the text that is sent; empty when there is none. */
  body: string;
  clientId: string;
  /** Epoch ms. */
  time: number;
  nonce: string;
  /** Without a session the client id is the key. */
  session?: { accessToken: string; secret: string };
}

/** All headers of a request. The signature lets the server notice a changed body, a copied request or another sender. */
export function signedHeaders(request: RequestToSign): Record<string, string> {
  const bodyHash = bytesToHex(sha256(utf8ToBytes(request.body)));
  const timestamp = String(request.time);
  const signedText = [request.method, request.path, bodyHash, timestamp, request.nonce].join("\n");
  const key = request.session ? request.session.secret : request.clientId;

  return {
    "Content-Type": "application/json",
    "X-Client-Id": request.clientId,
    "X-Timestamp": timestamp,
    "X-Nonce": request.nonce,
    "X-Body-Hash": bodyHash,
    "X-Signature": bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(signedText))),
    ...(request.session ? { Authorization: `Bearer ${request.session.accessToken}` } : {}),
  };
}
