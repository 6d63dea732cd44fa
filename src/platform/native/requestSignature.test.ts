/*
 * Pins the headers of signedHeaders to fixed digests, once with a session and once without. Both
 * cases share one client id, time and nonce, so changing any of these changes the expected
 * signatures.
 */
import { signedHeaders } from "./requestSignature";

// The expected values were made with another implementation of HMAC-SHA-256.
const request = {
  clientId: "sarvo-android",
  time: 1_760_000_000_000,
  nonce: "00112233445566778899aabbccddeeff",
};

test("signs a session's request with the session secret over exactly the text that is sent", () => {
  const headers = signedHeaders({
    ...request,
    method: "POST",
    path: "/api/telecom/recharge",
    body: '{"amount":"1000","customer":"علي"}',
    session: { accessToken: "token-1", secret: "s3cret" },
  });
  // The Arabic name in the body ties the hash to UTF-8 bytes.
  expect(headers).toEqual({
    "Content-Type": "application/json",
    "X-Client-Id": "sarvo-android",
    "X-Timestamp": "1760000000000",
    "X-Nonce": request.nonce,
    "X-Body-Hash": "9779a0501b89da3ef0961b151fbe16f3a309a4166322291f40820c2356429fbb",
    "X-Signature": "89a6ea9635755de27fdde3b7de671d0ad6c886bcc0dba69a8c4b76b565cf0c8d",
    Authorization: "Bearer token-1",
  });
});

test("signs a public request with the client id and names no session", () => {
  const headers = signedHeaders({ ...request, method: "GET", path: "/api/home/config", body: "" });
  // The empty body is still hashed, and that hash is part of the signed text.
  expect(headers["X-Signature"]).toBe("40fbac3356d2f707813fb81a11bbd79ee3dfd8dd3290034b841930c168d0a295");
  // A key that holds undefined would fail here too.
  expect(headers).not.toHaveProperty("Authorization");
});
