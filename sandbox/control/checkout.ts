/*
 * Takes a payer's choice from the URL and writes it to the payment that the token names. The
 * choice and the payment must both be found, and the checkout not yet left, before
 * `payment.checkout` changes; each failure throws a refusal instead.
 */
import type { FastifyInstance } from "fastify";
import { readBody, text } from "../http/body";
import { done, refuse } from "../http/replies";
import { hasLeftCheckout, paymentByToken, type Payment } from "../state/payments";

/**
 * A Map has no inherited keys, so a choice such as "constructor" finds nothing and gets the 404.
 */
const CHOICES = new Map<string, Payment["checkout"]>([
  ["open", "open"],
  ["pay", "paid"],
  ["refuse", "refused"],
  ["leave", "left"],
]);

/** The payer's choices on the payment gateway's page: pay, be refused or leave. */
export function serveCheckout(server: FastifyInstance) {
  server.post<{ Params: { choice: string } }>("/sandbox/checkout/:choice", async ({ params, body }) => {
    const choice = CHOICES.get(params.choice) ?? refuse("There is no such choice.", {}, 404);
    const { token } = readBody(body);
    const payment = paymentByToken(text(token)) ?? refuse("عملية الدفع غير موجودة.");
    if (hasLeftCheckout(payment)) refuse("انتهت صفحة الدفع لهذه العملية.");
    payment.checkout = choice;
    return done({ amount: payment.amount });
  });
}
