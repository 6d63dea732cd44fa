/*
 * Sells music points in packages and keeps each account's purchases in a Map under the request id.
 * A quote stores a purchase in the preview state and hands out two tokens. Create asks for the
 * intent token and moves the purchase to pending, completed or expired, while status asks for the
 * status token and settles what is still open. Completion debits the buyer and adds the points to
 * the recipient, who may be another account. Prices go through a catalogue revision, so a client
 * holding an old price is told to reload.
 */
import { randomBytes } from "node:crypto";
import { number, text } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { pointsOf } from "../music/points";
import { accountById, perAccount, type Account } from "../state/accounts";
import { book } from "../state/ledger";

interface Package {
  id: string;
  label: string;
  points: number;
  priceYER: number;
}

/** The package chooses the outcome of its purchase: see the README. */
const PACKAGES: readonly Package[] = [
  { id: "points-100", label: "باقة البداية", points: 100, priceYER: 500 },
  { id: "points-250", label: "باقة الاستوديو", points: 250, priceYER: 1_200 },
  { id: "points-500", label: "باقة المنتج", points: 500, priceYER: 2_300 },
  { id: "points-750", label: "باقة الفرقة", points: 750, priceYER: 3_300 },
  { id: "points-1000", label: "باقة المحترف", points: 1_000, priceYER: 4_200 },
  { id: "points-2500", label: "باقة الشركات", points: 2_500, priceYER: 10_000 },
];
/**
 * Names are paired with ids by position, so both lists must keep the same order. The ids must also
 * match entries in PACKAGES.
 */
const [LOST, PRICE_CHANGES, PENDING, REFUSED] = ["points-500", "points-750", "points-1000", "points-2500"];

/**
 * No handler moves a purchase out of completed or expired_not_executed. The public reference stays
 * empty until the purchase completes.
 */
interface Purchase {
  bought: Package;
  recipient: Account;
  intentToken: string;
  statusToken: string;
  state: "preview" | "pending" | "completed" | "expired_not_executed";
  publicReference: string;
}

const purchasesOf = perAccount(() => new Map<string, Purchase>());
/**
 * An object rather than a bare number, so that a quote can raise the revision in place.
 */
const catalogOf = perAccount(() => ({ revision: 1 }));
const revisionOf = (account: Account) => `points-catalog-${catalogOf(account).revision}`;

export const musicPointsEndpoints: Endpoints = {
  "POST /api/music/points/catalog": ({ account }) =>
    done({
      balance: pointsOf(account).balance,
      packages: packagesFor(account),
      purchaseEnabled: true,
      revision: revisionOf(account),
    }),

  "POST /api/music/points/quote": ({ account, body }) => {
    const catalog = catalogOf(account);
    // Raised before the comparison below. The first quote for this package therefore fails if the
    // client sends points-catalog-1, and passes once it sends points-catalog-2 with the new price
    // of 3,500. Testing for 1 makes the rise happen once per account.
    if (body.packageId === PRICE_CHANGES && catalog.revision === 1) catalog.revision += 1;
    const bought =
      packagesFor(account).find(({ id }) => id === body.packageId) ??
      refuse("لم تعد هذه الباقة متاحة.", { code: "POINTS_PACKAGE_UNAVAILABLE" });
    const isAsShown =
      body.catalogRevision === revisionOf(account) &&
      body.catalogPoints === bought.points &&
      body.catalogPriceYER === bought.priceYER;
    // A client that sends no revision skips the comparison. One that does must match on revision,
    // points and price together.
    if (body.catalogRevision !== undefined && !isAsShown) {
      refuse("تغيّر سعر الباقة.", { code: "POINTS_CATALOG_STALE" });
    }
    const recipient =
      body.recipientId === undefined
        ? account
        : (accountById(number(body.recipientId)) ?? refuse("لا يوجد عميل بهذا الرقم."));
    const purchase: Purchase = {
      bought,
      recipient,
      intentToken: `mpi_${randomBytes(24).toString("hex")}`,
      statusToken: `mps_${randomBytes(24).toString("hex")}`,
      state: "preview",
      publicReference: "",
    };
    const id = text(body.requestId);
    // Quoting again under the same request id replaces the purchase, so the earlier tokens stop
    // working.
    purchasesOf(account).set(id, purchase);
    const { intentToken, statusToken } = purchase;
    return done({ ...recordOf(account, purchase), id, intentToken, statusToken, amount: bought.priceYER });
  },

  "POST /api/music/points/create": onlyOnce(["requestId"], ({ account, body, breakConnection }) => {
    const purchase = purchasesOf(account).get(text(body.requestId));
    if (!purchase || purchase.intentToken !== body.intentToken) refuse("لا يوجد عرض بهذا الرقم.");
    // A purchase that has already moved on is reported as it stands, without a second debit.
    if (purchase.state !== "preview") return done(recordOf(account, purchase));
    const { id, priceYER } = purchase.bought;
    if (id === REFUSED || priceYER > account.balance) {
      // Set before refusing, because refuse leaves the handler. A later status call then finds the
      // expired state.
      purchase.state = "expired_not_executed";
      refuse("رصيدك غير كافٍ.");
    }
    if (id === PENDING) purchase.state = "pending";
    else complete(account, purchase);
    // By now the purchase is completed, so a client that got no reply can still learn the result
    // from status.
    if (id === LOST) breakConnection();
    return done(recordOf(account, purchase));
  }),

  "POST /api/music/points/status": ({ account, body }) => {
    const purchase = purchasesOf(account).get(text(body.requestId));
    if (!purchase || purchase.statusToken !== body.statusToken) refuse("لا يوجد شراء بهذا المرجع.");
    // For a pending purchase the debit and the points happen here, not in create.
    if (purchase.state === "pending") complete(account, purchase);
    // The app only asks after confirming. A purchase that hasn't arrived by now is cancelled, and refused if it still
    // arrives.
    if (purchase.state === "preview") purchase.state = "expired_not_executed";
    return done(recordOf(account, purchase));
  },
};

/** The second revision has a new price. */
function packagesFor(account: Account): Package[] {
  // Revision 1 keeps 3,300 and revision 2 gives 3,500. The changed entry is a copy, so PACKAGES
  // keeps its base price.
  const rise = catalogOf(account).revision > 1 ? 200 : 0;
  return PACKAGES.map((entry) =>
    entry.id === PRICE_CHANGES ? { ...entry, priceYER: entry.priceYER + rise } : entry,
  );
}

/**
 * Callers must check the state first, since a second run would debit and add points again.
 */
function complete(account: Account, purchase: Purchase): void {
  const { bought, recipient } = purchase;
  const row = book(account, {
    title: "شراء نقاط الموسيقى",
    category: "ai_music",
    kind: "debit",
    amount: bought.priceYER,
    target: recipient === account ? "" : String(recipient.id),
  });
  pointsOf(recipient).balance += bought.points;
  Object.assign(purchase, { state: "completed", publicReference: row.public_reference });
}

/** Names the recipient only if it is another account. */
function recordOf(account: Account, { state, bought, recipient, publicReference }: Purchase): Reply {
  // Spreading false or an empty string adds no key, so both optional fields are absent rather than
  // empty.
  return {
    state,
    points: bought.points,
    ...(recipient !== account && { recipient: { id: recipient.id, name: recipient.name } }),
    ...(publicReference && { publicReference }),
  };
}
