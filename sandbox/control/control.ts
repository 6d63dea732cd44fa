/*
 * Offers one route that reports the accounts and pending approvals, and another that runs a named
 * entry of `ACTIONS` with the request's parsed body.
 */
import type { FastifyInstance } from "fastify";
import { readBody } from "../http/body";
import { done, refuse } from "../http/replies";
import { allAccounts } from "../state/accounts";
import { approvalRequests, statusOf } from "../state/approvals";
import { ACTIONS } from "./actions";

/** The state that the control page shows, and its actions. Tests call the same actions. */
export function serveControl(server: FastifyInstance) {
  // Fields are picked by name, so anything else that an account or a request holds stays out of
  // the reply.
  server.get("/sandbox/state", async () => ({
    accounts: allAccounts().map(({ phone, name, region, balance }) => ({ phone, name, region, balance })),
    waiting: approvalRequests
      .filter((request) => statusOf(request) === "pending")
      .map(({ purpose, phone, name, deviceName }) => ({ purpose, phone, name, deviceName })),
  }));

  server.post<{ Params: { action: string } }>("/sandbox/control/:action", async ({ params, body }) => {
    // Without the own-property check, a name like "toString" would find an inherited function and
    // run it.
    const action = Object.hasOwn(ACTIONS, params.action) ? ACTIONS[params.action] : undefined;
    if (!action) refuse("There is no such action.", { actions: Object.keys(ACTIONS) }, 404);
    return done(action(readBody(body)));
  });
}
