/*
 * Runs the song studio: quotes, uploads, orders and their results. A quote fixes the operation,
 * price and currency for one request, prepare needs an open quote before it issues an upload slot,
 * and create places the order and links it to the quote. That link makes a repeated create return
 * the same order. Peek and check both count as a check on the job, which is what moves a song
 * towards its finish.
 */
import { issueUploads, provesUpload } from "../ai/uploads";
import { hasTag, offer } from "../ai/outcomeTags";
import { number, text, type Body } from "../http/body";
import { onlyOnce, type Call, type Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { musicCatalog, MUSIC_PRICES } from "../music/coverCatalog";
import {
  alignedWords,
  findMusicOrder,
  musicOrdersOf,
  musicRecord,
  musicStatus,
  newMusicId,
  sourceOf,
  type MusicOrder,
} from "../music/coverOrders";
import { musicPrice, pointsOf, startMusicJob, type MusicPrice } from "../music/points";
import { perAccount, type Account } from "../state/accounts";

interface Quote extends MusicPrice {
  request: string;
  operation: string;
  words: string;
  expiresAt: number;
  /** The order that was placed with this quote. */
  order?: MusicOrder;
}

const quotesOf = perAccount(() => new Map<string, Quote>());
/** The check at which a song is finished. */
const READY_AT_CHECK = 2;

export const musicCoverEndpoints: Endpoints = {
  "POST /api/music/cover/catalog": ({ account }) =>
    done({ data: { ...musicCatalog, pointsBalance: pointsOf(account).balance } }),

  "POST /api/music/cover/history": ({ account, origin, body }) => {
    // An empty or absent orderId keeps the whole list.
    const orders = musicOrdersOf(account).filter(({ orderId }) => !body.orderId || orderId === body.orderId);
    const items = orders.slice(0, number(body.limit) || 50).map((order) => ({
      ...musicRecord(account, origin, order),
      ...(body.includeEditingContext === true && {
        editContext: { lyrics: order.lyrics, style: text(order.request.style), title: order.title },
      }),
    }));
    return done({ data: { items } });
  },

  "POST /api/music/cover/quote": ({ account, body }) => {
    const operation = text(body.operation) || "cover";
    const source = sourceOf(account, body).order;
    // A named source that can't be found is refused, while a request that names none goes on
    // without one.
    if (body.sourceOrderId && !source) refuse("لم يعد المصدر متاحًا.", { code: "MUSIC_SOURCE_UNAVAILABLE" });
    // A conversion that already exists is answered with its order and no quote, so the same audio
    // isn't paid for twice. For other operations this is simply false.
    const converted = operation === "wav" && findConversion(account, body);
    if (converted) {
      const { orderId } = converted;
      return done({ data: { alreadyConverted: true, orderId, status: musicStatus(account, converted) } });
    }
    // The source order's words are joined in, so a tag written for the source also steers the
    // orders made from it.
    const words = [body.title, body.lyrics, body.style, body.prompt, source?.job.words].map(text).join(" ");
    const basePrice = MUSIC_PRICES[operation] ?? refuse("هذه العملية غير متاحة.");
    const { price: rials, expiresAt } = offer(words, basePrice);
    const { price, currency } = musicPrice({ account, body }, rials);
    const quoteId = newMusicId("quote");
    // The fields are sorted, so their order in the request doesn't matter. Payment method, upload
    // and the various ids are left out and may differ at creation, where price and currency come
    // from the quote.
    const request = requestOf(body);
    quotesOf(account).set(quoteId, { request, operation, words, price, currency, expiresAt });
    return done({
      data: { quoteId, paymentAmount: price, currency, expiresAt: new Date(expiresAt).toISOString() },
    });
  },

  "POST /api/music/cover/prepare": ({ account, origin, body }) => {
    // Called for its refusals: no upload slot is issued for an unknown or expired quote.
    openQuote(account, body);
    const [slot] = issueUploads(origin, 1, text(body.fileName));
    // Ten minutes from now.
    const expiresAt = new Date(Date.now() + 600_000).toISOString();
    // The request's type comes last and so replaces a content-type that the slot may bring along.
    const headers = { ...slot?.headers, "content-type": text(body.mimeType) };
    return done({ data: { prepareId: newMusicId("prepare"), uploads: [{ ...slot, headers, expiresAt }] } });
  },

  "POST /api/music/cover/create": onlyOnce(["quoteId"], (call) => {
    const { account, origin, body } = call;
    // An order already linked to the quote is returned before the expiry test inside place is
    // reached, so a late retry still gets its song.
    const order = quotesOf(account).get(text(body.quoteId))?.order ?? place(call);
    return done({ data: { ...statusFields(account, order), ...resultsOf(account, origin, order) } });
  }),

  "POST /api/music/cover/peek": ({ account, body }) =>
    done({ data: statusFields(account, asked(account, body)) }),

  "POST /api/music/cover/check": ({ account, origin, body }) => {
    const order = asked(account, body);
    return done({ data: { ...statusFields(account, order), ...resultsOf(account, origin, order) } });
  },
};

/**
 * Validates everything first, then starts the job, and records the order last. A refusal on the
 * way leaves the order list and the quote as they were.
 */
function place(call: Call): MusicOrder {
  const { account, body } = call;
  const quote = openQuote(account, body);
  if (quote.request !== requestOf(body)) refuse("السعر لا يخص هذا الطلب.");
  const { operation, words, price, currency } = quote;
  // A recording must come from the phone unless the song is generated or builds on an earlier
  // order.
  const isFromPhone = operation !== "generate" && !body.sourceOrderId;
  const upload = (body.upload ?? {}) as Body;
  if (isFromPhone && !provesUpload(text(upload.id), upload.uploadProof)) {
    refuse("لم يصل التسجيل. أعد تأكيد الطلب لإرساله.", { code: "MUSIC_UPLOAD_PROOF_INVALID" });
  }

  const source = sourceOf(account, body);
  const title = text(body.title) || source.order?.title || "كوفر أغنية";
  // The request's own title and lyrics win over the source's. The "rights" tag adds "#fail" to the
  // job's words, while the quote keeps its words unchanged. Timing lyrics gets 0 as its finishing
  // check, and the other operations get READY_AT_CHECK.
  const order: MusicOrder = {
    orderId: newMusicId("music"),
    operation,
    request: body,
    title,
    lyrics: text(body.fullLyrics) || text(body.lyrics) || source.order?.lyrics || "",
    uploadId: isFromPhone ? text(upload.id) : source.uploadId,
    createdAt: new Date().toISOString(),
    job: startMusicJob(call, {
      title: "استوديو الموسيقى",
      price,
      currency,
      words: hasTag(words, "rights") ? `${words} #fail` : words,
      endsAtCheck: operation === "lyrics_timing" ? 0 : READY_AT_CHECK,
    }),
  };
  musicOrdersOf(account).unshift(order);
  // From here on, a repeated create with this quote returns this order.
  quote.order = order;
  return order;
}

/**
 * Returns a quote that exists and hasn't expired, and throws otherwise. Prepare and place both
 * rely on it.
 */
function openQuote(account: Account, { quoteId }: Body): Quote {
  const quote = quotesOf(account).get(text(quoteId)) ?? refuse("السعر غير معروف.");
  if (quote.expiresAt < Date.now()) refuse("انتهت صلاحية السعر. اعرض السعر من جديد.");
  return quote;
}

/** The part of a request that its price depends on. */
const requestOf = ({ client_trx_id, paymentMethod, quoteId, prepareId, upload, ...request }: Body) =>
  JSON.stringify(Object.entries(request).sort());

function asked(account: Account, body: Body): MusicOrder {
  const order = findMusicOrder(account, body.orderId) ?? refuse("لا يوجد طلب بهذا الرقم.");
  // Looking an order up here has a side effect. History reads orders without it, so browsing
  // doesn't bring a song closer to its end.
  order.job.checks += 1;
  return order;
}

function statusFields(account: Account, order: MusicOrder) {
  // There is no separate task, so both ids are the same.
  return { orderId: order.orderId, taskId: order.orderId, status: musicStatus(account, order) };
}

function resultsOf(account: Account, origin: string, order: MusicOrder) {
  // Tracks are left out while there are none, so the field's absence means that there is nothing
  // to play yet.
  const { tracks, message } = musicRecord(account, origin, order);
  const isTiming = order.operation === "lyrics_timing";
  return {
    message,
    ...(tracks.length > 0 && { tracks }),
    ...(isTiming && { alignedWords: alignedWords(order) }),
  };
}

/**
 * Both the source order and the audio within it must match. Refunded conversions are passed over,
 * so a failed one can be ordered again.
 */
const findConversion = (account: Account, { sourceOrderId, sourceAudioId }: Body) =>
  musicOrdersOf(account).find(
    ({ operation, request, job }) =>
      operation === "wav" &&
      !job.isRefunded &&
      request.sourceOrderId === sourceOrderId &&
      request.sourceAudioId === sourceAudioId,
  );
