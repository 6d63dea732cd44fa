import type { FastifyRequest } from "fastify";
import { readBody, text, type Body } from "./body";
import { sessionByAccessToken, sessionByRefreshToken } from "../state/sessions";

export interface Incoming {
  method: string;
  path: string;
  bodyText: string;
  body: Body;
  header(name: string): string;
}

export function readIncoming(request: FastifyRequest): Incoming {
  const bodyText = typeof request.body === "string" ? request.body : "";
  // A GET request has its fields in the query.
  const body = request.method === "GET" ? { ...(request.query as object) } : readBody(bodyText);
  return {
    method: request.method,
    path: request.url.split("?")[0] ?? "",
    bodyText,
    body,
    header: (name) => text(request.headers[name]),
  };
}

export function accessToken(request: Incoming): string {
  return request.header("authorization").replace(/^Bearer /, "");
}

/** The phone number of the account that seems to send the request, even if the request will be refused. */
export function phoneBehind(request: Incoming): string {
  const session =
    sessionByAccessToken(accessToken(request)) ?? sessionByRefreshToken(text(request.body.refresh_token));
  return session?.account.phone ?? text(request.body.phone);
}
