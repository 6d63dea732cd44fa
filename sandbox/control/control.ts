import type { FastifyInstance } from "fastify";
import { readBody } from "../http/body";
import { done, refuse } from "../http/replies";
import { ACTIONS } from "./actions";

export function serveControl(server: FastifyInstance) {
  server.post<{ Params: { action: string } }>("/sandbox/control/:action", async ({ params, body }) => {
    const action = Object.hasOwn(ACTIONS, params.action) ? ACTIONS[params.action] : undefined;
    if (!action) refuse("There is no such action.", { actions: Object.keys(ACTIONS) }, 404);
    return done(action(readBody(typeof body === "string" ? body : "")));
  });
}
