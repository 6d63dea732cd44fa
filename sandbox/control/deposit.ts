import type { FastifyInstance } from "fastify";
import { endDeposit } from "../crypto/wallet";
import { readBody, text } from "../http/body";
import { done, refuse } from "../http/replies";

/** The payer's choices on a deposit's page: pay, or let the time run out. */
export function serveDeposits(server: FastifyInstance) {
  server.post<{ Params: { choice: string } }>("/sandbox/deposit/:choice", async ({ params, body }) => {
    const deposit = endDeposit(text(readBody(body).token), params.choice === "pay");
    if (!deposit) refuse("انتهت صفحة الدفع لهذا الإيداع.");
    return done({ status: deposit.status });
  });
}
