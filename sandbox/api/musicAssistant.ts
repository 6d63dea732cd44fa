/*
 * Sells improved song lyrics through a quote, an order and later checks. The quote holds the
 * lyrics and the texts whose tags steer the outcome, and the order keeps that whole quote, so
 * records can be rebuilt from it at any time. Quote and order share the same random digits in
 * their ids, which lets a repeated create find its first order. When no order comes about, the
 * create answers say so explicitly with reservationCreated false.
 */
import { randomBytes } from "node:crypto";
import { jobStatus, startJob, type Job } from "../ai/jobs";
import { improveLyrics, type LyricOrder } from "../ai/lyricReview";
import { hasTag, offer } from "../ai/outcomeTags";
import { number, text } from "../http/body";
import { type Call, onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse, Refusal } from "../http/replies";
import { perAccount, type Account } from "../state/accounts";

const RIALS_BY_TIER: Record<string, number> = { economy: 100, professional: 300 };
const POLICY = "direct-v3";
const TRANSPORT = "sealed-v1";

interface Quote extends LyricOrder {
  quoteToken: string;
  price: number;
  expiresAt: number;
  /** All texts that the user wrote. Their tags choose the outcome. */
  words: string;
}

interface AssistantOrder {
  orderId: string;
  createdAt: string;
  quote: Quote;
  job: Job;
}

const quotesOf = perAccount(() => new Map<string, Quote>());
/** Newest first. */
const ordersOf = perAccount<AssistantOrder[]>(() => []);

export const musicAssistantEndpoints: Endpoints = {
  "POST /api/music/assistant/catalog": () =>
    done({
      data: {
        enabled: true,
        qualityTiers: { economy: { enabled: true }, professional: { enabled: true } },
        reviewPolicies: [POLICY],
        textContractVersions: [11],
      },
    }),

  "POST /api/music/assistant/quote": ({ account, body }) => {
    // Stored as received. The trim serves the emptiness test alone, so line breaks and outer
    // spaces come back in originalLyrics.
    const lyrics = typeof body.lyrics === "string" ? body.lyrics : "";
    if (!lyrics.trim()) refuse("أدخل كلمات الأغنية أولًا.");
    const qualityTier = text(body.qualityTier);
    const rials = RIALS_BY_TIER[qualityTier] ?? refuse("هذا المستوى غير متاح.");
    const words = `${lyrics} ${text(body.userInstructions)}`;
    const { price, expiresAt } = offer(words, rials);
    // Sixteen bytes give 32 hex digits, used in both the token and the quote id.
    const digits = randomBytes(16).toString("hex");
    // The 12 and 48 random bytes become 16 and 64 base64url characters. That alphabet has no dot,
    // so the dots that join the token stay clear separators.
    const seal = [randomBytes(12), randomBytes(48)].map((bytes) => bytes.toString("base64url"));
    const quoteToken = ["maq1v", digits, ...seal].join(".");
    // Anything other than "preserve" counts as "suggest".
    const styleMode = body.styleMode === "preserve" ? "preserve" : "suggest";
    const quote = { quoteToken, price, expiresAt, words, lyrics, qualityTier, styleMode };
    // Filed under the id and not the token. Create looks up the id and then compares the token, so
    // it needs both.
    quotesOf(account).set(`maq_${digits}`, quote);
    return done({
      data: {
        quoteId: `maq_${digits}`,
        quoteToken,
        quoteTransport: TRANSPORT,
        reviewPolicy: POLICY,
        styleMode,
        qualityTier,
        maxChargeYER: price,
        expiresAt: new Date(expiresAt).toISOString(),
      },
    });
  },

  "POST /api/music/assistant/create": onlyOnce(["quoteId"], (call) => {
    const { account, body } = call;
    const quoteId = text(body.quoteId);
    // Drops the "maq_" prefix, so "maq_3f..." becomes "ma_3f...". One quote therefore leads to one
    // order id.
    const orderId = `ma_${quoteId.slice(4)}`;
    const first = ordersOf(account).find((order) => order.orderId === orderId);
    // Comes before the expiry test, so a repeat still gets its order after the price has run out.
    // This answer leaves out reservationCreated.
    if (first) return done({ data: orderRecord(account, first) });

    const quote = quotesOf(account).get(quoteId);
    if (!quote || quote.quoteToken !== body.quoteToken) notReserved("السعر لا يخص هذا الطلب.");
    if (quote.expiresAt < Date.now()) notReserved("انتهت صلاحية السعر. اعرض السعر من جديد.");
    // The job is reserved while the order is being built. If that is refused, nothing reaches the
    // list.
    const order = { orderId, createdAt: new Date().toISOString(), quote, job: reserve(call, quote) };
    ordersOf(account).unshift(order);
    return done({ data: orderRecord(account, order), reservationCreated: true });
  }),

  "POST /api/music/assistant/check": ({ account, body }) => {
    const order =
      ordersOf(account).find(({ orderId }) => orderId === body.orderId) ??
      refuse("لا يوجد طلب بهذا الرقم.", { orderNotFound: true });
    // Counted before the record is built, as the job's status is read from the same object.
    order.job.checks += 1;
    return done({ data: orderRecord(account, order) });
  },

  "POST /api/music/assistant/history": ({ account, body }) =>
    done({
      data: {
        orders: ordersOf(account)
          .slice(0, number(body.limit) || 20)
          .map((order) => orderRecord(account, order)),
      },
    }),
};

/** Tells the phone that there is no order. */
function notReserved(error: string): never {
  refuse(error, { reservationCreated: false });
}

/**
 * Turns a refusal to start the job into one that carries reservationCreated false. The message is
 * kept, but other fields of the first refusal are not passed on. Errors of another kind go through
 * unchanged.
 */
function reserve(call: Call, { price, words }: Quote): Job {
  try {
    return startJob(call, {
      title: "تحسين كلمات",
      category: "ai_music_assistant",
      price,
      words,
      endsAtCheck: 0,
    });
  } catch (refusal) {
    if (refusal instanceof Refusal) notReserved(refusal.message);
    throw refusal;
  }
}

function orderRecord(account: Account, { orderId, createdAt, quote, job }: AssistantOrder) {
  const outcome = jobStatus(account, job);
  // The "review" tag matters once the job has completed. Until then, and after a refund, the job's
  // own status is used.
  const status = outcome !== "completed" ? outcome : hasTag(quote.words, "review") ? "review" : "success";
  // Improved lyrics are included for "success" alone, so an order in "review" comes without a
  // result. The stage is "done" for a refunded order too.
  return {
    orderId,
    createdAt,
    authorizationExpiresAt: new Date(quote.expiresAt).toISOString(),
    originalLyrics: quote.lyrics,
    status,
    stage: status === "processing" ? "text" : "done",
    ...(status === "success" && { result: improveLyrics(quote) }),
    ...(status === "refunded" && {
      failureCode: "MUSIC_ASSIST_TEXT_PROVIDER_RATE_LIMITED",
      failureStage: "text",
      failureDiagnostic: { httpStatus: 429 },
    }),
  };
}
