/*
 * Sells digital products in two steps. A quote stores the title, price and target under the
 * account, and execute books a debit from that stored quote, so the amount never comes from the
 * execute request. The last digits of the target steer the outcome in both steps. The player check
 * stands apart and stores nothing.
 */
import { randomBytes } from "node:crypto";
import { text, type Body } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { digitalCatalog, findDigitalProduct } from "../fixtures/digitalCatalog";
import { perAccount } from "../state/accounts";
import { book, type OperationRow } from "../state/ledger";

/** The last two digits of the player's or account's id choose the outcome. With any others, the order succeeds. */
const ENDINGS = {
  withoutPrice: "00",
  pending: "02",
  unknownPlayer: "04",
  refused: "05",
  cutAfterBooking: "08",
};

interface Quote {
  quoteId: string;
  title: string;
  price: number;
  target: string;
  /**
   * Set once the quote is booked. Its presence keeps a repeated execute from debiting again.
   */
  row?: OperationRow;
}

const quotesOf = perAccount<Quote[]>(() => []);

export const digitalEndpoints: Endpoints = {
  "GET /api/digital/catalog": ({ origin }) => done({ catalog: digitalCatalog(origin) }),

  "POST /api/digital/quote": ({ account, body }) => {
    const found = findDigitalProduct(text(body.gameId ?? body.serviceId), text(body.productId));
    const { item, product, price } = found ?? refuse("هذا المنتج غير متاح حاليًا.");
    const target = customerOf(body);
    if (!target) refuse("بيانات اللاعب أو الحساب ناقصة.");
    const quoteId = `quote-${randomBytes(8).toString("hex")}`;
    quotesOf(account).push({ quoteId, title: `${item.titleAr} - ${product.title}`, price, target });
    // The amount is withheld from the answer alone. The stored quote keeps its price.
    const finalAmountYER = target.endsWith(ENDINGS.withoutPrice) ? undefined : price;
    return done({ quote: { quoteId, title: item.titleAr, productTitle: product.title, finalAmountYER } });
  },

  "POST /api/digital/execute": onlyOnce(["quoteId"], ({ account, body, breakConnection }) => {
    const quote =
      quotesOf(account).find(({ quoteId }) => quoteId === body.quoteId) ?? refuse("انتهى عرض السعر.");
    const { title, price: amount, target, quoteId } = quote;
    // This refusal comes before the booking, so the balance is untouched as the message says.
    if (target.endsWith(ENDINGS.refused)) refuse("رفض المزوّد الطلب، ولم يُخصم شيء من رصيدك.");
    const isPending = target.endsWith(ENDINGS.pending);
    if (!quote.row) {
      if (amount > account.balance) refuse("رصيدك لا يكفي لهذه العملية.");
      quote.row = book(account, {
        title,
        category: "digital",
        kind: "debit",
        amount,
        target,
        status: isPending ? "pending" : "success",
        details: { quoteId },
      });
      // The row is already stored on the quote when the connection breaks, so a retry that gets
      // here skips the booking and reports the same reference.
      if (target.endsWith(ENDINGS.cutAfterBooking)) breakConnection();
    }
    const result = { quoteId, operationRef: quote.row.ref, newBalance: account.balance };
    // A pending order is answered with success false although its debit is booked.
    return isPending ? { success: false, RC: 2, pending: true, ...result } : done(result);
  }),

  "POST /api/digital/player/verify": ({ body }) => {
    const playerId = text(body.playerId);
    // At least five digits are needed. "12304" is turned down for its ending, while "12345"
    // without a charname is answered as "Player 2345".
    if (!/^\d{5,}$/.test(playerId) || playerId.endsWith(ENDINGS.unknownPlayer)) {
      return done({ valid: false, error: "لا يوجد لاعب بهذا الرقم." });
    }
    return done({ valid: true, name: text(body.charname) || `Player ${playerId.slice(-4)}` });
  },
};

function customerOf({ fields }: Body): string {
  // The first field that is neither null nor undefined wins, so an empty playerId is not replaced
  // by accountId.
  const { playerId, accountId, phoneNumber } = (fields ?? {}) as Body;
  return text(playerId ?? accountId ?? phoneNumber);
}
