import { asksForPassword } from "../lib/asksForPassword";
import { toNumber } from "../lib/numbers";
import { serialByKey } from "../lib/serialQueue";
import { text } from "../lib/text";
import { asRecord, isRecord, type Values } from "../lib/values";
import { untilForeground, untilRead } from "../platform/appState";
import { captureDrawing } from "../platform/drawing";
import { type OrderDescription, readDescription } from "./orderDescription";
import { paidService, type PaidServiceName } from "./paidServices";
import { isServerTimeKnown, latestServerTime } from "./serverClock";
import { isPersistentAccountScope, type AccountScope } from "./session/accountScope";
import { captureOwner } from "./session/owner";
import { readList, writeJson } from "./stored";

/*
 * The paid orders whose outcome the agent hasn't seen. They are stored, so that they survive the end of the app. Everything
 * that costs money goes through src/frame/payOnce.ts, which writes them.
 */

/** What the agent reads about an order when the app asks which one is meant. */
export interface OrderSummary {
  /** The order's name. Earlier versions also compare orders by it, so don't change the names of stored orders. */
  what: string;
  /** As confirmed, with its currency; empty if unknown. */
  price: string;
  forWhom?: string;
  /** Only of orders that are made of free text, choices and files. */
  description?: OrderDescription;
}

/** An open order is its request: it is sent again unchanged, and everything shown or recorded later comes from it. */
export interface OpenOrder<Request extends object = object> {
  /** The idempotency key. */
  id: string;
  service: PaidServiceName;
  /** What can only be written in one way, such as the line. Empty if the service's orders have nothing like that. */
  subject: string;
  /** Also what is only needed to show the outcome, such as a product's name. Never a password. */
  request: Request;
  summary: OrderSummary;
  /** The confirmed price as the server knows it; empty for an order without one. */
  quote: string;
  /** When it was last sent, in epoch ms. A repeated request that was refused doesn't count. */
  sentAt: number;
  /** The server has accepted the order, and its result comes later. */
  isPending?: boolean;
  /** Names its entry in the operations log. */
  reference?: string;
  /** The server has refused the repeated request. The first one may have been carried out. */
  isRepeatRefused?: boolean;
  /** The `sentAt` at which nothing had been paid, as every request was refused. Another `sentAt`: it was sent again since. */
  refusedAt?: number;
}

interface StoredOrder extends OpenOrder {
  /** `sentAt` by the server's clock, as the phone's may be days off; 0 if no reply had brought the server's time yet. */
  agesFrom: number;
}

const LIFETIME_MS = 24 * 60 * 60 * 1000;

const isRecent = ({ service, agesFrom }: StoredOrder) =>
  paidService(service).isLasting || !agesFrom || latestServerTime() - agesFrom < LIFETIME_MS;

const ordersByScope = new Map<AccountScope, readonly StoredOrder[]>();

/** By order id: whether the outcome that has just appeared is still on the screen. */
const shownOutcomes = new Map<string, () => boolean>();

/**
 * The account's open orders, the latest first, or only those of one service. Rejects if the storage does: then it isn't
 * known what is open.
 */
export function readOpenOrders<Request extends object>(
  scope: AccountScope,
  service?: PaidServiceName,
): Promise<OpenOrder<Request>[]> {
  return withOrders(scope, async (orders) =>
    orders
      .filter((order) => isRecent(order) && !shownOutcomes.get(order.id)?.())
      .filter((order) => service === undefined || order.service === service)
      // Each service stores requests of one type.
      .map(({ agesFrom, ...order }) => order as OpenOrder<Request>),
  );
}

/** Stores the order before it is sent, as the app may be closed while it is being sent. */
export async function keepOpenOrder(scope: AccountScope, order: OpenOrder): Promise<void> {
  shownOutcomes.delete(order.id);
  await withOrders(scope, async (orders) => {
    const others = orders.filter(({ id }) => id !== order.id);
    const agesFrom = isServerTimeKnown() ? order.sentAt : 0;
    await store(scope, [{ ...order, agesFrom }, ...others.filter(isRecent)]);
  });
}

/** The server has accepted the order. Never rejects. */
export const markOrderPending = (scope: AccountScope, orderId: string, reference: string): Promise<void> =>
  noteReply(scope, orderId, { isPending: true, isRepeatRefused: false, ...(reference && { reference }) });

/** `sentAt`: when the earlier request was sent. Never rejects. */
export const markRepeatRefused = (scope: AccountScope, orderId: string, sentAt: number): Promise<void> =>
  noteReply(scope, orderId, { isRepeatRefused: true, sentAt });

/** Every request of the order was refused. `sentAt`: when the latest was sent. Never rejects. */
export const markRefused = (scope: AccountScope, orderId: string, sentAt: number): Promise<void> =>
  noteReply(scope, orderId, { refusedAt: sentAt });

const noteReply = (scope: AccountScope, orderId: string, said: Partial<OpenOrder>): Promise<void> =>
  withOrders(scope, (orders) =>
    store(
      scope,
      orders.map((order) => (order.id === orderId ? { ...order, ...said } : order)),
    ),
  ).catch(() => undefined);

/** Deletes the order, as the agent has seen its outcome. Never rejects: at worst the app asks about it once more. */
export async function closeOpenOrder(scope: AccountScope, orderId: string): Promise<void> {
  await withOrders(scope, async (orders) => {
    const others = orders.filter(({ id }) => id !== orderId);
    if (others.length === orders.length) return;
    ordersByScope.set(scope, others);
    await store(scope, others);
  }).catch(() => undefined);
}

/**
 * Closes an order whose outcome has just appeared on the screen. If Android or the end of the session removes it before
 * the agent can have read it, the order is open again.
 */
export async function closeShownOrder(scope: AccountScope, orderId: string): Promise<void> {
  const isSameOwner = captureOwner();
  const isScreenIntact = captureDrawing();
  const isStillShown = () => isSameOwner() && isScreenIntact();
  await untilForeground();
  if (!isStillShown()) return;
  shownOutcomes.set(orderId, isStillShown);
  void closeOnceRead(scope, orderId);
}

async function closeOnceRead(scope: AccountScope, orderId: string): Promise<void> {
  const isStillShown = shownOutcomes.get(orderId);
  await untilRead();
  // The order may have been sent again meanwhile.
  if (shownOutcomes.get(orderId) !== isStillShown) return;
  if (isStillShown?.()) await closeOpenOrder(scope, orderId);
  shownOutcomes.delete(orderId);
}

/** Runs one task at a time per account. */
function withOrders<T>(scope: AccountScope, use: (orders: readonly StoredOrder[]) => Promise<T>): Promise<T> {
  return serialByKey(storageKey(scope), async () => {
    const held = ordersByScope.get(scope) ?? (await readStored(scope));
    ordersByScope.set(scope, held);
    return use(held);
  });
}

const storageKey = (scope: AccountScope) => `@sarvo_open_orders_v1:${scope}`;

async function store(scope: AccountScope, orders: readonly StoredOrder[]): Promise<void> {
  if (isPersistentAccountScope(scope)) await writeJson(storageKey(scope), orders);
  ordersByScope.set(scope, orders);
}

async function readStored(scope: AccountScope): Promise<StoredOrder[]> {
  if (!isPersistentAccountScope(scope)) return [];
  const stored = await readList(storageKey(scope), ({ id }) => text(id) !== "");
  const orders = stored.map(readOrder).filter(isRecent);
  // An order that has expired, or a password of an earlier version, must not stay in the storage until the next order.
  const isOutdated = JSON.stringify(orders) !== JSON.stringify(stored);
  if (isOutdated) await writeJson(storageKey(scope), orders).catch(() => undefined);
  return orders;
}

/** Earlier versions didn't recognise all names of a password field in a top-up. */
function withoutPasswords(request: Values): Values {
  if (!Array.isArray(request.customer)) return request;
  const isPassword = ({ key, label }: Values) => asksForPassword(key, label);
  return { ...request, customer: request.customer.filter((field) => !isPassword(asRecord(field))) };
}

/** Keeps the fields that this version doesn't know: a later one may have stored them, whose update was rolled back. */
function readOrder(fields: Values): StoredOrder {
  const { isPending, isRepeatRefused, ...others } = fields;
  const summary = asRecord(fields.summary);
  const { what, price, forWhom, description } = summary;
  return {
    ...others,
    id: text(fields.id),
    service: text(fields.service) as PaidServiceName,
    subject: text(fields.subject),
    request: withoutPasswords(asRecord(fields.request)),
    summary: {
      ...summary,
      what: text(what),
      price: text(price),
      ...(forWhom !== undefined && { forWhom: text(forWhom) }),
      ...(isRecord(description) && { description: readDescription(description) }),
    },
    quote: text(fields.quote),
    sentAt: toNumber(fields.sentAt),
    ...(isPending === true && { isPending }),
    ...(isRepeatRefused === true && { isRepeatRefused }),
    ...(fields.reference !== undefined && { reference: text(fields.reference) }),
    ...(fields.refusedAt !== undefined && { refusedAt: toNumber(fields.refusedAt) }),
    agesFrom: toNumber(fields.agesFrom) || latestServerTime(),
  };
}
