/*
 * Turns a description of a song into a compiled style. Compile does so at once from chosen
 * preferences and stores nothing, while quote, create and check run a paid job on a free
 * description. The order id is fixed with the quote, so create can recognise a quote that was
 * already used. The module also hands over an account's old styles and then clears them, once the
 * phone reports that it has saved them.
 */
import { randomBytes } from "node:crypto";
import { offer } from "../ai/outcomeTags";
import { text, type Body } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, Refusal, refuse, type Reply } from "../http/replies";
import { compiledStyle, oldStylesOf, STYLE_TEMPLATES } from "../music/compositionStyles";
import { musicJobStatus, musicPrice, startMusicJob, type MusicJob, type MusicPrice } from "../music/points";
import { perAccount, type Account } from "../state/accounts";

const RIALS_BY_TIER: Record<string, number> = { economy: 50, professional: 150 };

interface Quote extends MusicPrice {
  /**
   * Given out with the quote, so the phone knows the id before the order exists.
   */
  orderId: string;
  direction: string;
  expiresAt: number;
}

interface Understanding {
  orderId: string;
  publicReference: string;
  direction: string;
  job: MusicJob;
}

const quotesOf = perAccount(() => new Map<string, Quote>());
/** Newest first. */
const ordersOf = perAccount<Understanding[]>(() => []);
/**
 * Counts the orders of all accounts together, which keeps public references distinct while the
 * process runs.
 */
let orders = 0;

export const musicCompositionEndpoints: Endpoints = {
  "POST /api/music/composition/styles": () => done({ data: { items: STYLE_TEMPLATES } }),

  "POST /api/music/composition/history": ({ account }) =>
    done({ data: { items: ordersOf(account).map((order) => recordOf(account, order)) } }),

  "POST /api/music/composition/compile": ({ body }) => {
    const { preferences, instrumental, negativeTags } = body.options as Body;
    const wanted = Object.entries(preferences as Record<string, string>);
    // Preferences of { tempo: "slow", mood: "sad" } give "Yemeni song, slow tempo, sad mood".
    const style = ["Yemeni song", ...wanted.map(([name, choice]) => `${choice} ${name}`)].join(", ");
    // A preference replaces a field of the same name in the brief.
    const brief = { ...(body.brief as Body), ...(preferences as Body) };
    const compiled = compiledStyle(style, "نمط بضبط الصوت والإيقاع", { instrumental: instrumental === true });
    return done({ data: { compiled: { ...compiled, negativeTags: text(negativeTags), brief } } });
  },

  "POST /api/music/composition/quote": (call) => {
    const { account, body } = call;
    const direction = text(body.direction) || refuse("صف فكرتك أولًا.");
    const qualityTier = text(body.qualityTier);
    // A tier without an entry starts from a price of 0.
    const { price: rials, expiresAt } = offer(direction, RIALS_BY_TIER[qualityTier] ?? 0);
    // Supplies both price and currency. They are stored with the quote, so create charges what was
    // shown.
    const cost = musicPrice(call, rials);
    const quoteId = `understanding-${randomBytes(12).toString("hex")}`;
    const orderId = `composition_${randomBytes(9).toString("hex")}`;
    quotesOf(account).set(quoteId, { ...cost, orderId, direction, expiresAt });
    return done({
      data: { quoteId, orderId, ...cost, expiresAt: new Date(expiresAt).toISOString(), qualityTier },
    });
  },

  "POST /api/music/composition/create": onlyOnce(["quoteId"], (call) => {
    const { account, body } = call;
    const quote =
      quotesOf(account).get(text(body.quoteId)) ?? refuse("السعر لا يخص هذا الطلب.", NOT_SUBMITTED);
    const { orderId, direction, expiresAt, price, currency } = quote;
    const known = ordersOf(account).find((order) => order.orderId === orderId);
    // Tested before the expiry, so a repeated create returns its order even when the price has run
    // out since.
    if (known) return done({ data: recordOf(account, known) });
    if (expiresAt < Date.now()) refuse("انتهت صلاحية السعر. اعرض السعر من جديد.", NOT_SUBMITTED);

    const order = { title: "توجيه موسيقي", words: direction, endsAtCheck: 0, price, currency };
    // Started before the counter and the list change, so a refused job leaves no trace of an
    // order.
    const job = beforeSubmission(() => startMusicJob(call, order));
    orders += 1;
    // The first order gets 8200000041 and the second 8200000082.
    const publicReference = String(8_200_000_000 + orders * 41);
    ordersOf(account).unshift({ orderId, publicReference, direction, job });
    // The order was put at the front just above, so the first entry exists.
    return done({ data: recordOf(account, ordersOf(account)[0]!) });
  }),

  "POST /api/music/composition/check": ({ account, body }) => {
    const order =
      ordersOf(account).find(({ orderId }) => orderId === body.orderId) ?? refuse("لا يوجد طلب بهذا الرقم.");
    order.job.checks += 1;
    return done({ data: recordOf(account, order) });
  },

  "POST /api/music/composition/export-library": ({ account, body }) => {
    checkOwner(account, body);
    return done({ data: { items: oldStylesOf(account) } });
  },

  "POST /api/music/composition/retire-library": ({ account, body }) => {
    checkOwner(account, body);
    // Guards the deletion below. Without this confirmation the styles might exist nowhere else.
    if (body.localPersisted !== true) refuse("لم تُحفظ الأنماط على الهاتف بعد.");
    // Empties the array in place, as there is no setter for it here.
    oldStylesOf(account).length = 0;
    return done();
  },
};

/**
 * Extra reply fields for refusals in create. It is declared after the endpoints but read when a
 * handler runs, by which time the module has loaded.
 */
const NOT_SUBMITTED = { notSubmitted: true };

/** Adds `notSubmitted` to the task's refusal, as no order was made. */
function beforeSubmission<T>(start: () => T): T {
  try {
    return start();
  } catch (refusal) {
    // The same refusal is extended and thrown on, so its message and other fields survive. Other
    // errors pass through untouched.
    if (refusal instanceof Refusal) Object.assign(refusal.reply, NOT_SUBMITTED);
    throw refusal;
  }
}

function checkOwner(account: Account, { ownerUniqueId }: Body): void {
  if (ownerUniqueId !== account.unique_id) refuse("هذه المكتبة تخص حسابًا آخر.");
}

function recordOf(account: Account, { orderId, publicReference, direction, job }: Understanding): Reply {
  // The job's status is renamed for the phone: "processing" becomes "pending" and "refunded"
  // becomes "failed" with the refunded flag set. The compiled style is added only on completion.
  const status = musicJobStatus(account, job);
  const isDone = status === "completed";
  return {
    orderId,
    publicReference,
    status: { processing: "pending", completed: "completed", refunded: "failed" }[status],
    refunded: status === "refunded",
    manualReviewRequired: false,
    ...(isDone && {
      compiled: compiledStyle(
        "Yemeni song, oud, violins, warm expressive voice",
        `فهمنا من وصفك: ${direction}`,
      ),
    }),
  };
}
