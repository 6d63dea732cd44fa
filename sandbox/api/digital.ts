import { randomBytes } from "node:crypto";
import { text } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { DIGITAL_CATALOG, findDigitalProduct } from "../fixtures/digitalCatalog";
import { perAccount } from "../state/accounts";
import { book, type OperationRow } from "../state/ledger";

interface Quote {
  quoteId: string;
  title: string;
  price: number;
  target: string;
  row?: OperationRow;
}

const quotesOf = perAccount<Quote[]>(() => []);

export const digitalEndpoints: Endpoints = {
  "GET /api/digital/catalog": () => done({ catalog: DIGITAL_CATALOG }),

  "POST /api/digital/quote": ({ account, body }) => {
    const found = findDigitalProduct(text(body.gameId ?? body.serviceId), text(body.productId));
    const { item, product } = found ?? refuse("هذا المنتج غير متاح حاليًا.");
    const fields = Object.values((body.fields ?? {}) as Record<string, unknown>);
    const quote: Quote = {
      quoteId: `quote-${randomBytes(8).toString("hex")}`,
      title: `${item.titleAr} - ${product.title}`,
      price: product.price,
      target: text(fields[0]),
    };
    quotesOf(account).push(quote);
    return done({ quote });
  },

  "POST /api/digital/execute": onlyOnce(["quoteId"], ({ account, body }) => {
    const quote =
      quotesOf(account).find(({ quoteId }) => quoteId === body.quoteId) ?? refuse("انتهى عرض السعر.");
    const { title, price: amount, target, quoteId } = quote;
    if (!quote.row && amount > account.balance) refuse("رصيدك لا يكفي لهذه العملية.");
    quote.row ??= book(account, {
      title,
      category: "digital",
      kind: "debit",
      amount,
      target,
      details: { quoteId },
    });
    return done({
      quoteId,
      operationRef: quote.row.ref,
      newBalance: account.balance,
      deductedAmount: amount,
    });
  }),

  "POST /api/digital/player/verify": ({ body }) => {
    const playerId = text(body.playerId);
    if (!/^\d{5,}$/.test(playerId)) return done({ valid: false, error: "لا يوجد لاعب بهذا الرقم." });
    return done({ valid: true, name: `Player ${playerId.slice(-4)}` });
  },
};
