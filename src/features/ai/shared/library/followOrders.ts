import { createSingleFlight } from "../../../../lib/singleFlight";
import { text } from "../../../../lib/text";
import { asList, asRecord, type Values } from "../../../../lib/values";
import { ordersUnderWay } from "../../../../frame/ordersUnderWay";
import { closeShownOrder, type OpenOrder, readOpenOrders } from "../../../../services/openOrders";
import { correctedNow } from "../../../../services/serverClock";
import type { PaidServiceName } from "../../../../services/paidServices";
import { notifyMovedMoney } from "../../../../services/operations/mutations";
import { leavesOutcomeOpen, type ReplyEnvelope } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { isRefusal } from "../orderReplies";
import type { AiResultRecord } from "./aiResultRepository";
import { canStillArrive, isPlaced, isUnplaced, placementOf } from "./placement";
import { newestFirst, provesNeverPlaced, type ServerListing } from "./serverLists";
import type { AiResultLibrary } from "./useAiResultLibrary";

/** An order in a studio's library. It is stored there before anything is paid. */
export interface AiOrderRecord extends AiResultRecord {
  /** The id that the server gave the order. */
  orderId?: unknown;
  /** The key that it was sent with. Missing on an order of another phone. */
  idempotencyKey?: unknown;
  /** When the server last described it. Without that, it isn't known whether the order was placed. */
  checkedAt?: unknown;
  /** The server doesn't know the order, so nothing was paid. */
  wasNeverPlaced?: unknown;
  /** The server refused the order. It only counts as running if a later reply says so. */
  isRefused?: unknown;
}

interface Described<Order> {
  /** What the server says about the order. */
  said: Values;
  /** The library's entry. Missing if another phone has placed the order. */
  known?: Order;
}

interface FollowedStudio<Order extends AiOrderRecord> {
  scope: AccountScope;
  service: PaidServiceName;
  /** The path of the request that pays. */
  path: string;
  library: Pick<AiResultLibrary, "reload" | "rememberMany" | "remove" | "pinInTurn" | "isCurrent">;
  /** The studio is still open, and the same user is signed in. */
  isStillHere: () => boolean;
  update: (change: { listing: ServerListing }) => void;
  /** The library's other records are results. */
  ordersAmong: (records: readonly AiResultRecord[]) => readonly Order[];
  /** The order has no result yet and hasn't failed. */
  isOpen: (order: Order) => boolean;
  /** The library's id of an order that the server lists; empty if the server names none. */
  idOf: (listed: Values) => string;
  /** The order as the server describes it, and its results. `isWanted`: the agent has asked for the results. */
  read: (described: Described<Order>, isWanted: boolean) => { order: Order; results?: AiResultRecord[] };
  /** The state of an order that was never placed. */
  failed: Partial<Order>;
  checkOrder: (order: Order) => Promise<ReplyEnvelope>;
  /** Whether the reply to `checkOrder` says how the order is doing. */
  describes: (reply: ReplyEnvelope) => boolean;
  loadHistory: () => Promise<ReplyEnvelope>;
  ordersIn: (history: ReplyEnvelope) => unknown;
  /** The maximum length of the server's list. If it isn't known, the list may have been cut. */
  limit?: number;
  historyFailed: string;
  onStored?: (order: Order, known: Order | undefined) => void;
  onPinFailed?: (order: Order) => void;
}

/** Updates a studio's library with what the server says about its orders. */
export function followOrders<Order extends AiOrderRecord>(studio: FollowedStudio<Order>) {
  const { scope, service, library, isStillHere, isOpen, idOf } = studio;
  const inOneFlight = createSingleFlight();
  let isLibraryShown = false;

  const storedOrders = async () => studio.ordersAmong(await library.reload());
  const keyOf = ({ idempotencyKey, orderId }: Order) => text(idempotencyKey ?? orderId);
  const openOrders = () => readOpenOrders(scope, service).catch(() => []);
  const isUnderWay = (order: Order) => ordersUnderWay(scope, service).includes(keyOf(order));

  /** Stores the orders, the newest first, and brings their results to the phone. */
  async function storeAll(described: readonly Described<Order>[], isWanted = false): Promise<Order[]> {
    const read = described.map((one) => ({ ...studio.read(one, isWanted), known: one.known }));
    for (const { order, known } of read) {
      // Money has moved even if the order can't be stored.
      if (known && hasMovedMoney(known, order)) notifyMovedMoney(studio.path, text(order.orderId));
    }
    await library.rememberMany(read.flatMap(({ order, results = [] }) => [order, ...results]));
    for (const { order, results = [], known } of read) {
      studio.onStored?.(order, known);
      // The server has given the order another id. The entry with the old one would stay open forever.
      if (known?.id && known.id !== order.id) await library.remove(known.id);
      for (const result of [order, ...results]) {
        if (result.url) library.pinInTurn(result).catch(() => studio.onPinFailed?.(order));
      }
    }
    return read.map(({ order }) => order);
  }

  const hasMovedMoney = (known: Order, order: Order) => !isPlaced(known) || isOpen(known) !== isOpen(order);

  async function store(said: Values, known: Order): Promise<Order> {
    const [order = known] = await storeAll([{ said, known }]);
    return order;
  }

  /**
   * Call it before an order is sent again. It may be carried out now, so nothing counts that was found out before, unless
   * the server has placed it already.
   */
  async function reopen(order: Order): Promise<void> {
    const known = (await storedOrders()).find((stored) => keyOf(stored) === keyOf(order));
    if (known && isPlaced(known)) return;
    // An undefined field leaves the stored time. Null only replaces one: earlier versions of the app take it for a time.
    const reopened = { ...order, isRefused: false, checkedAt: known?.checkedAt && null };
    await library.rememberMany([reopened]).catch(() => undefined);
  }

  /** Closes the open orders whose state the agent sees in the library. The app no longer asks about them. */
  async function closeSeen(): Promise<void> {
    if (!isLibraryShown) return;
    const open = await openOrders();
    const orders = open.length > 0 ? await storedOrders() : [];
    for (const sent of open) {
      if (!isLibraryShown) return;
      const order = orders.find((stored) => keyOf(stored) === sent.id);
      if (order && (isPlaced(order) || !isOpen(order))) await closeSent(order, sent);
    }
  }

  /** The agent sees the order's outcome, so the app no longer asks about it. */
  async function close(order: Order): Promise<void> {
    const sent = (await openOrders()).find(({ id }) => id === keyOf(order));
    if (sent) await closeSent(order, sent);
  }

  async function closeSent(order: Order, { id, sentAt }: OpenOrder): Promise<void> {
    if (!isStillHere() || canStillArrive(order, sentAt)) return;
    // Its request may have arrived after the server said that it doesn't know the order.
    const isSure = placementOf(order) !== "never placed" || (await isStillMissing(order));
    if (isSure) await closeShownOrder(scope, id);
  }

  async function isStillMissing(order: Order): Promise<boolean> {
    const { order: checked } = await check(order).catch(() => ({ order: null }));
    return checked !== null && isUnplaced(checked);
  }

  /** Asks the server once, and stores what it says. `order` is null if that is nothing about the order. */
  async function check(shown: Order): Promise<{ reply: ReplyEnvelope; order: Order | null }> {
    // A reply that came after the studio was left has changed the library, but not the screen.
    const known = (await storedOrders()).find(({ id }) => id === shown.id) ?? shown;
    const askedAt = correctedNow().getTime();
    const reply = await studio.checkOrder(known);
    if (studio.describes(reply)) return { reply, order: await store(reply, known) };
    const isMissing = await wasNeverPlaced(known, reply);
    if (!isMissing || (await wasSentSince(askedAt, known))) return { reply, order: null };
    const order = { ...known, ...studio.failed, wasNeverPlaced: true };
    await library.rememberMany([order]);
    return { reply, order };
  }

  /** If so, a reply that was requested at that moment says nothing about the order. */
  const wasSentSince = async (moment: number, order: Order) =>
    (await openOrders()).some(({ id, sentAt }) => id === keyOf(order) && sentAt > moment);

  async function wasNeverPlaced(order: Order, refusal: ReplyEnvelope): Promise<boolean> {
    if (isPlaced(order) || leavesOutcomeOpen(refusal)) return false;
    if (placementOf(order) === "refused") return true;
    const reply = await studio.loadHistory();
    const orders = studio.ordersIn(reply);
    if (isRefusal(reply) || !Array.isArray(orders) || isUnderWay(order)) return false;
    const listed = orders.map(asRecord).map((entry) => ({ id: idOf(entry), createdAt: entry.createdAt }));
    const stored = await library.reload();
    // Another check may have found the order while the list was loading.
    const isKnown = studio.ordersAmong(stored).some((known) => known.id === order.id && isPlaced(known));
    return !isKnown && provesNeverPlaced(order.id, { listed, limit: studio.limit }, stored);
  }

  /** Checks the open orders. With `withOthers`, it also lists those of the account's other phones. */
  async function bringUpToDate(withOthers: boolean, onChecked?: () => void): Promise<void> {
    // On a new phone, the stored orders of other phones also show how far back the server's list goes.
    if (withOthers || !(await storedOrders()).length) await listOthers();
    await inOneFlight("open orders", async () => {
      for (const order of (await storedOrders()).filter(isOpen)) {
        if (!isStillHere()) return;
        const checked = isUnderWay(order) ? null : await check(order).catch(() => null);
        if (checked?.order) onChecked?.();
      }
    });
    await closeSeen();
  }

  function listOthers(): Promise<void> {
    studio.update({ listing: "loading" });
    return inOneFlight("list", () =>
      // Includes orders that the server didn't know, as their requests may have arrived since.
      takeHistory((known) => !known || isUnplaced(known)).then(
        () => studio.update({ listing: "" }),
        () => studio.update({ listing: "failed" }),
      ),
    );
  }

  async function takeHistory(isTaken: (known?: Order) => boolean, isWanted?: boolean): Promise<void> {
    const reply = await studio.loadHistory();
    if (isRefusal(reply)) throw new Error(studio.historyFailed);
    const listed = newestFirst(asList(studio.ordersIn(reply)).map(asRecord)).filter(idOf);
    const stored = await storedOrders();
    const described = listed
      .map((said) => ({ said, known: stored.find(({ id }) => id === idOf(said)) }))
      .filter(({ known }) => isTaken(known));
    if (described.length > 0 && library.isCurrent()) await storeAll(described, isWanted);
  }

  return {
    store,
    reopen,
    check,
    close,
    bringUpToDate,
    /** The agent has asked for the whole list. */
    async restoreHistory(): Promise<void> {
      await takeHistory(() => true, true);
      await closeSeen();
    },
    setLibraryShown(isShown: boolean): void {
      isLibraryShown = isShown;
      void closeSeen();
    },
  };
}
