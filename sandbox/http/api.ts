/*
 * Registers the API's routes and takes requests through the same steps: read, look for a planted
 * fault, run the handler, then send, delay, replace or drop the reply. Signed-in routes go through
 * `answerSession`, which finds the session, checks the signature with its secret and may refuse a
 * repeated order before the endpoint runs. Handlers refuse by throwing a `Refusal`, which
 * `sendFailure` turns into a reply.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from "fastify";
import { endpoints, publicEndpoints } from "../api";
import { noteDeviceSeen } from "../state/devices";
import { sessionByAccessToken, type Session } from "../state/sessions";
import { runOnce, type Connection, type Endpoint } from "./endpoints";
import { takeFault } from "./faults";
import { accessToken, phoneBehind, readIncoming, type Incoming } from "./incoming";
import { inOtherShape } from "./otherShape";
import { checkRepeat } from "./repeats";
import { FileReply, Refusal, refuse, SESSION_REJECTED, type Reply } from "./replies";
import { checkSignature } from "./signature";

type Handler = (request: Incoming, connection: Connection) => Reply | FileReply;

const SOUND_CONNECTION: Connection = { breakConnection: () => undefined, delayAnswer: () => undefined };

export function serveApi(server: FastifyInstance) {
  server.setErrorHandler(sendFailure);
  for (const [route, endpoint] of Object.entries(publicEndpoints)) {
    serve(server, route, (request) => {
      // The client id itself is the signing key here, where signed-in routes use the session's
      // secret.
      checkSignature(request, request.header("x-client-id"));
      return endpoint(request.body);
    });
  }
  for (const [route, endpoint] of Object.entries(endpoints)) {
    serve(server, route, (request, connection) => answerSession(request, endpoint, connection));
  }
  server.all("/api/*", async (_request, reply) => {
    reply.code(404);
    return { success: false, RC: 44, error: "هذه الخدمة غير متاحة بعد." };
  });
}

function answerSession(request: Incoming, endpoint: Endpoint, connection: Connection) {
  // The session comes first because its secret is the key for the signature. `renewedBy` and the
  // device are touched only after that check.
  const session = openSessionOf(request);
  checkSignature(request, session.secret);
  session.renewedBy = null;
  noteDeviceSeen(session.account, session.deviceId);
  const { path, body } = request;
  const origin = `http://${request.header("host")}`;
  const { account } = session;
  // Throws before the endpoint runs, so an order refused here isn't carried out again.
  checkRepeat({ account, path, body });
  return endpoint({ account, session, path, origin, body, ...connection });
}

function openSessionOf(request: Incoming): Session {
  const session = sessionByAccessToken(accessToken(request));
  if (session?.access === "refused") refuse("أُلغيت هذه الجلسة.", { RC: SESSION_REJECTED }, 403);
  if (session?.access === "open") return session;
  return refuse("انتهت صلاحية الجلسة.", { RC: SESSION_REJECTED }, 401);
}

function serve(server: FastifyInstance, route: string, handler: Handler) {
  const [method, url] = route.split(" ") as [HTTPMethods, string];
  server.route({ method, url, handler: (request, reply) => respond(request, reply, handler) });
}

async function respond(request: FastifyRequest, reply: FastifyReply, handler: Handler) {
  const incoming = readIncoming(request);
  const fault = takeFault(incoming.path, phoneBehind(incoming), incoming.header("x-nonce"));
  if (fault?.kind === "html") return reply.code(502).type("text/html").send("<h1>502 Bad Gateway</h1>");
  if (fault?.kind === "drop") return closeConnection(reply);

  // This result is dropped. The second run below carries the same nonce, so a request whose
  // signature was accepted here gets `NONCE_USED` there, unless its session has ended meanwhile.
  if (fault?.kind === "resend") runOnce(() => handler(incoming, SOUND_CONNECTION));

  // These are only starting values: the endpoint may change both through `connection` while it
  // runs.
  let isCut = fault?.kind === "cut";
  let delayMs = fault?.kind === "delay" ? fault.delayMs : 0;
  const connection: Connection = {
    breakConnection: () => void (isCut = true),
    delayAnswer: (ms) => void (delayMs = ms),
  };
  // The work happens now, but a refusal is held back until `result()`, so a delay, cut or silence
  // applies to refusals too.
  const result = runOnce(() => handler(incoming, connection));
  if (delayMs) await wait(delayMs);
  // Fastify leaves the reply alone after this and nothing is written, so the client waits until
  // something times out.
  if (fault?.kind === "silence") return reply.hijack();
  if (isCut) return closeConnection(reply);
  if (fault?.kind === "empty") return {};
  if (fault?.kind === "reply") return fault.reply;
  // Some servers let clients keep replies. The app must ask again, as another account may be signed in by then.
  if (request.method === "GET") reply.header("cache-control", "max-age=600");
  const answer = result();
  if (answer instanceof FileReply) return reply.headers(answer.headers).send(answer.bytes);
  return process.env.REPLY_SHAPE === "other" ? inOtherShape(answer) : answer;
}

function closeConnection(reply: FastifyReply) {
  // Without the hijack, Fastify would still try to reply on the destroyed connection.
  reply.hijack();
  reply.raw.destroy();
}

function sendFailure(error: FastifyError | Refusal, _request: FastifyRequest, reply: FastifyReply) {
  if (error instanceof Refusal) return reply.code(error.httpStatus).send(error.reply);
  // Fastify's own client errors, such as a body that is too large, keep their status.
  if (error.statusCode && error.statusCode < 500) return reply.send(error);
  console.error(error);
  return reply.code(500).send({ success: false, RC: 50, error: "حدث خطأ في الخادم." });
}
