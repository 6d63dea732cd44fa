/*
 * Lets tests talk to the server over HTTP as a signed-in phone. signedIn asks the sandbox for an
 * account through the unsigned control call and logs in with it; takeTokens then keeps the token,
 * secret and refresh token for later requests. get and post go through sign and then send, which
 * are separate so a caller can also send one signed request again.
 */
import { createHash, createHmac, randomBytes } from "node:crypto";

export type Reply = Record<string, unknown> & { httpStatus: number };

const SERVER = process.env.EXPO_PUBLIC_WORKER_URL ?? "";
const CLIENT_ID = "sandbox-test";

/** Acts as a phone: signs every request with its session. */
export class TestPhone {
  private token = "";
  private secret = "";
  private refreshToken = "";

  static async signedIn(details: object = {}): Promise<TestPhone> {
    const { phone, password } = await control("account", details);
    const testPhone = new TestPhone(String(phone));
    await testPhone.signIn(String(password));
    return testPhone;
  }

  constructor(readonly number: string) {}

  async signIn(password: string) {
    const reply = await this.post("/api/auth/login", {
      phone: this.number,
      password,
      device_id: this.number,
    });
    this.takeTokens(reply);
    return reply;
  }

  /** A repeated renewal has the same id until the new tokens have arrived. */
  async renew(client_trx_id = this.refreshToken) {
    const renewal = { client_trx_id, refresh_token: this.refreshToken };
    const reply = await this.post("/api/auth/refresh", renewal);
    // After a failed renewal the old tokens stay, and the next call sends the same refresh token
    // again.
    if (reply.success) this.takeTokens(reply);
    return reply;
  }

  get(path: string) {
    return this.send(this.sign("GET", path, ""));
  }

  post(path: string, body: object = {}) {
    // An id in the body wins over the random one, which renew relies on. Without it, each post
    // counts as a new transaction.
    const withId = { client_trx_id: randomBytes(8).toString("hex"), ...body };
    return this.send(this.sign("POST", path, JSON.stringify(withId)));
  }

  sign(method: string, path: string, body: string) {
    // Before the login there is no session secret, and a renewal must work without a valid token.
    // Both are signed with the client id and carry no Authorization header.
    const isPublic = !this.token || path === "/api/auth/refresh";
    const bodyHash = createHash("sha256").update(body).digest("hex");
    const nonce = randomBytes(16).toString("hex");
    const timestamp = String(Date.now());
    // The server has to build the same text, so the order and the line breaks matter. The body
    // must be sent exactly as it was hashed.
    const signed = [method, path, bodyHash, timestamp, nonce].join("\n");
    const headers: Record<string, string> = {
      "X-Signature": createHmac("sha256", isPublic ? CLIENT_ID : this.secret)
        .update(signed)
        .digest("hex"),
      "X-Body-Hash": bodyHash,
      "X-Nonce": nonce,
      "X-Timestamp": timestamp,
      "X-Client-Id": CLIENT_ID,
    };
    if (!isPublic) headers.Authorization = `Bearer ${this.token}`;
    return { method, path, headers, body };
  }

  async send({ method, path, headers, body }: ReturnType<TestPhone["sign"]>): Promise<Reply> {
    const response = await fetch(SERVER + path, {
      method,
      headers,
      body: method === "GET" ? undefined : body,
    });
    // The status comes last, so a field of that name in the reply can't replace it.
    return { ...((await response.json()) as object), httpStatus: response.status };
  }

  private takeTokens({ token, session_secret, refresh_token }: Reply) {
    this.token = String(token);
    this.secret = String(session_secret);
    this.refreshToken = String(refresh_token);
  }
}

export async function control(action: string, body: object): Promise<Record<string, unknown>> {
  const response = await fetch(`${SERVER}/sandbox/control/${action}`, {
    method: "POST",
    body: JSON.stringify(body),
  });
  return (await response.json()) as Record<string, unknown>;
}
