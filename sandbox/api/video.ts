/*
 * Takes video orders from price to finished file. Prepare prices the request and stores an order
 * with its upload slots, create checks the pictures against that order and starts the paid job,
 * and check advances the job until it ends. The order carries the price and prompt from one step
 * to the next, so create uses what was prepared and not what the client sends later. Orders
 * without a job are left out of the history.
 */
import { randomBytes } from "node:crypto";
import { resultFiles } from "../ai/files";
import { jobStatus, startJob, type Job } from "../ai/jobs";
import { checkUploads, issueUploads } from "../ai/uploads";
import { findTemplate, VIDEO_MODELS, videoCatalog } from "../ai/videoCatalog";
import { offer } from "../ai/outcomeTags";
import { number, text, type Body } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { perAccount, type Account } from "../state/accounts";

/**
 * Both runware modes share one model list. The template mode is absent because templatePrice
 * handles it.
 */
const MODELS_BY_MODE: Record<string, keyof typeof VIDEO_MODELS> = {
  runware_text2video: "text2videoModels",
  runware_image2video: "text2videoModels",
  vidu_img2video: "img2videoModels",
  vidu_start_end: "startEndModels",
  vidu_reference: "referenceModels",
};

interface VideoOrder {
  orderId: string;
  price: number;
  words: string;
  uploadIds: string[];
  /** The number of pictures that the order itself must contain. */
  frames: number;
  createdAt: string;
  /** Missing until it is paid. */
  job?: Job;
}

/** Oldest first. */
const ordersOf = perAccount<VideoOrder[]>(() => []);

export const videoEndpoints: Endpoints = {
  "POST /api/video/catalog": ({ origin }) => done({ catalog: videoCatalog(origin) }),

  "POST /api/video/prepare": ({ account, body, origin }) => {
    const words = text(body.prompt);
    const isTemplate = body.mode === "vidu_template";
    // A template can do without a prompt.
    if (!words && !isTemplate) refuse("الوصف مطلوب.");
    const { price, expiresAt } = offer(words, isTemplate ? templatePrice(body) : modelPrice(body));
    // The app can send pictures as uploads or in the order itself. One picture uses the second way, so that both are
    // tested.
    const frames = body.mode === "runware_image2video" && body.imageCount === 1 ? 1 : 0;
    // An image-to-video order on vidu takes one picture whatever count is sent.
    const pictures = body.mode === "vidu_img2video" ? 1 : number(body.imageCount);
    // Pictures sent inside the order need no slot. For runware_image2video, one picture gives 1 -
    // 1 = 0 slots and three give 3 - 0 = 3.
    const slots = issueUploads(origin, pictures - frames);
    const orderId = `video-${randomBytes(9).toString("hex")}`;
    const uploadIds = slots.map(({ id }) => id);
    const createdAt = new Date().toISOString();
    // Stored without a job, so check refuses it and history skips it until create has run.
    ordersOf(account).push({ orderId, price, words, uploadIds, frames, createdAt });
    return done({
      orderId,
      price,
      requiresDirectImages: frames > 0,
      uploads: slots.map(({ id, openUrl }) => ({ uploadId: id, putUrl: openUrl, expiresAt })),
    });
  },

  "POST /api/video/create": onlyOnce(["orderId"], (call) => {
    const { account, body, origin } = call;
    const order = find(account, body) ?? refuse("لم يُجهّز هذا الطلب.");
    // Compares the prepared price with the most the user agreed to pay. An equal amount passes.
    if (order.price > number(body.maxAuthorizedAmount)) refuse("ارتفع السعر عما أكدته. أعد المحاولة.");
    // Anything but an array counts as empty and then fails the comparison below if the order
    // expects pictures.
    const receipts = (Array.isArray(body.uploads) ? body.uploads : []) as Body[];
    const frames = (Array.isArray(body.frameImages) ? body.frameImages : []) as Body[];
    const hasFrames =
      frames.filter(({ image }) => text(image).startsWith("data:image/")).length === order.frames;
    // Joining the ids compares their number and order as well as their values, so receipts must
    // come in the order in which prepare issued the slots.
    if (!hasFrames || receipts.map(({ uploadId }) => text(uploadId)).join() !== order.uploadIds.join()) {
      refuse("عدد الصور لا يطابق الطلب.");
    }
    // Runs before the job starts, so if it throws, the order stays without a job.
    checkUploads(order.uploadIds);
    order.job = startJob(call, {
      title: "إنشاء فيديو",
      category: "ai_video",
      price: order.price,
      words: order.words,
      endsAtCheck: 2,
    });
    return done({ ...orderRecord(account, origin, order, order.job), operationRef: order.orderId });
  }),

  "POST /api/video/check": ({ account, origin, body }) => {
    const order = find(account, body);
    if (!order?.job) return refuse("لا يوجد طلب بهذا الرقم.");
    // Counted before the record is built, so that jobStatus already sees this check. The job was
    // started with endsAtCheck 2.
    order.job.checks += 1;
    return done(orderRecord(account, origin, order, order.job));
  },

  "POST /api/video/history": ({ account, origin }) =>
    done({
      orders: ordersOf(account).flatMap((order) =>
        order.job ? [orderRecord(account, origin, order, order.job)] : [],
      ),
    }),
};

/**
 * Searches the account's own orders, so another account's order id is not found.
 */
const find = (account: Account, body: Body) =>
  ordersOf(account).find(({ orderId }) => orderId === body.orderId);

function modelPrice({ mode, modelId, resolution, aspectRatio, duration }: Body): number {
  // An unknown mode is refused before it is used as a key.
  const models = VIDEO_MODELS[MODELS_BY_MODE[text(mode)] ?? refuse("هذه الأداة غير متاحة.")];
  const model = models.find(({ id }) => id === modelId) ?? refuse("هذا النموذج لم يعد متاحًا.");
  const ratio = aspectRatio === "same_as_input" ? "9:16" : text(aspectRatio);
  // Price tables are nested by resolution, then by ratio if the model has ratios, then by
  // duration. A model with ratios might be read as 720p, 9:16, 5, and one without as 720p, 5.
  const path = [text(resolution), ...("aspectRatios" in model ? [ratio] : []), text(duration)];
  // A missing level gives undefined, which passes through the remaining keys without throwing.
  const entry = path.reduce<unknown>((table, key) => (table as Body | undefined)?.[key], model.prices);
  // A missing price and a price of zero are both refused, so no order is stored without a price.
  return number((entry as Body | undefined)?.price) || refuse("هذا الخيار غير متاح.");
}

function templatePrice({ templateCode, imageCount }: Body): number {
  const template = findTemplate(text(templateCode)) ?? refuse("هذا القالب لم يعد متاحًا.");
  const count = number(imageCount);
  // Both bounds are allowed: a template that needs 1 picture and takes up to 3 refuses 0 and 4.
  if (count < template.requiredImages || count > template.maxImages) refuse("عدد الصور لا يناسب القالب.");
  return template.price;
}

function orderRecord(account: Account, origin: string, order: VideoOrder, job: Job) {
  // Read once, so that state, status and the video link in one record agree. The link stays empty
  // until the job is completed.
  const status = jobStatus(account, job);
  const { orderId, price, createdAt } = order;
  return {
    orderId,
    taskId: `task-${orderId}`,
    checkPayload: { task: orderId },
    state: status,
    status,
    price,
    createdAt,
    videoUrl: status === "completed" ? resultFiles.video(origin) : "",
  };
}
