import { randomBytes } from "node:crypto";
import { perAccount, type Account } from "../state/accounts";
import { book, type OperationRow } from "../state/ledger";
import { storePriceOf, type StoreProduct } from "./catalog";

export interface StoreOrder {
  id: string;
  quoteId: string;
  product: StoreProduct;
  quantity: number;
  amount: number;
  createdAt: number;
  expiresAt: number;
  status: "quoted" | "processing" | "completed" | "refunded";
  /** Missing until it is paid. */
  row?: OperationRow;
}

const QUOTE_LIFETIME_MS = 5 * 60_000;

/** Newest first. */
export const storeOrdersOf = perAccount<StoreOrder[]>(() => []);

export function quoteOrder(account: Account, product: StoreProduct, quantity: number, isExpired: boolean) {
  const order: StoreOrder = {
    id: `store-${randomBytes(6).toString("hex")}`,
    quoteId: `store-quote-${randomBytes(8).toString("hex")}`,
    product,
    quantity,
    amount: storePriceOf(product) * quantity,
    createdAt: Date.now(),
    expiresAt: Date.now() + (isExpired ? -1 : QUOTE_LIFETIME_MS),
    status: "quoted",
  };
  storeOrdersOf(account).unshift(order);
  return order;
}

export function payOrder(account: Account, order: StoreOrder, status: StoreOrder["status"]) {
  const { product, amount } = order;
  const movement = { title: product.name, category: "digital", amount };
  order.row = book(account, { ...movement, kind: "debit" });
  order.status = status;
  if (status === "refunded")
    book(account, { ...movement, title: `استرجاع: ${product.name}`, kind: "refund" });
}

export function storeOrderRecord({ id, product, quantity, amount, status, createdAt, row }: StoreOrder) {
  const isCode = !product.customFields.length;
  const reference = row?.public_reference ?? "";
  return {
    id,
    serviceName: product.name,
    saleAmountYER: amount,
    status,
    publicReference: reference,
    deliveredItems:
      status === "completed" && isCode
        ? Array.from({ length: quantity }, (_, index) => `SV-${reference.slice(-6)}-${1000 + index * 7}`)
        : [],
    createdAt: new Date(createdAt).toISOString(),
    failureCode: status === "refunded" ? "ozmostore_out_of_stock" : undefined,
  };
}
