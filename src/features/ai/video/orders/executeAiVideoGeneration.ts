import { payOnce } from "../../../../frame/payOnce";
import { positiveNumber } from "../../../../lib/numbers";
import { firstText } from "../../../../lib/text";
import { firstPresent } from "../../../../lib/values";
import { API } from "../../../../services/api";
import type { OrderDescription } from "../../../../services/orderDescription";
import { leavesOutcomeOpen, replyData, replyText, type ReplyEnvelope } from "../../../../services/replies";
import { correctedNow } from "../../../../services/serverClock";
import { isRefusal } from "../../shared/orderReplies";
import { getTemplateId, getTemplatePreview, getTemplateThumb, getTemplateTitle } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import {
  type AiVideoBody,
  buildAiVideoCreatePayload,
  buildAiVideoPreparePayload,
  isFromPictures,
  type TransferredPictures,
} from "../request/payloads";
import { picturesOf, type AiVideoRequestState } from "../request/requestState";
import type { VideoOrdersStore } from "./ordersState";
import { buildRunwareFrameImages, uploadPictures } from "./pictureTransfer";
import { videoDescription } from "./videoDescription";
import { summaryOf, videoPayment, type AiVideoOrder, type VideoPaymentOptions } from "./videoPayment";
import type { AiVideoOrderRecord } from "./videoRecords";

/** The server's price for a video; 0 without one that can be confirmed. */
export interface MediaQuote {
  price: number;
  currency: "YER";
  /** What the price is for. */
  ordered: OrderDescription;
}

const TITLE_LENGTH = 120;

interface GenerationOptions extends VideoPaymentOptions {
  wait: VideoOrdersStore["wait"];
  /** Asks the agent. Nothing is sent unless the answer is true. */
  onQuote: (quote: MediaQuote) => Promise<boolean>;
  /** The server does not make such a video, or not any more. */
  onRefused: () => void;
  /** Stores the order. One that can't be stored is not paid for. */
  onSubmitted: (order: AiVideoOrderRecord) => Promise<void>;
  /** The stored order was not sent after all. */
  onUnsent: (order: AiVideoOrderRecord) => Promise<unknown>;
}

/** One paid video: price, consent, pictures, stored order, and only then the order itself. */
export async function executeAiVideoGeneration(
  tool: VideoToolId,
  state: AiVideoRequestState,
  { wait, onQuote, onRefused, onSubmitted, onUnsent, ...options }: GenerationOptions,
): Promise<void> {
  const { isCurrent } = options;
  const prepared = await wait.until(API.prepareAiVideo(buildAiVideoPreparePayload(tool, state)));
  if (!prepared || !isCurrent()) return;
  const data = replyData(prepared, ["data"]);
  const orderId = firstText(data.orderId, prepared.orderId);
  // Without an id, the app couldn't ask about a lost order.
  if (isRefusal(prepared) || !orderId) {
    if (!leavesOutcomeOpen(prepared)) onRefused();
    throw new Error(replyText(prepared, "تعذر تجهيز الطلب."));
  }
  const ordered = videoDescription(tool, state);
  const price = readPrice(firstPresent(data.price, prepared.price));
  if (!(await onQuote({ price, currency: "YER", ordered })) || !price) return;

  const bodyWith = (pictures: TransferredPictures): AiVideoBody => ({
    ...buildAiVideoCreatePayload(tool, state, { orderId, ...pictures }),
    maxAuthorizedAmount: price,
  });
  const record = { ...newOrder(tool, state, { orderId, price }), ordered };
  await payOnce<AiVideoOrder>({
    ...videoPayment(options),
    summary: summaryOf(record),
    request: { record, body: bodyWith({ uploads: [], frames: [] }) },
    quote: orderId,
    choice: "new",
    async prepare({ id }) {
      const pictures = await transferPictures(tool, state, prepared, isCurrent);
      const sent = { ...record, idempotencyKey: id };
      if (isCurrent()) await onSubmitted(sent);
      return { record: sent, body: bodyWith(pictures) };
    },
    undoPrepare: () => onUnsent(record),
  });
}

/** A price is a number above 0, also as a text. */
function readPrice(value: unknown): number {
  return typeof value === "number" || typeof value === "string" ? positiveNumber(value) : 0;
}

async function transferPictures(
  tool: VideoToolId,
  state: AiVideoRequestState,
  prepared: ReplyEnvelope,
  isCurrent: () => boolean,
): Promise<TransferredPictures> {
  const pictures = picturesOf(tool, state);
  const wantsFrames =
    replyData(prepared, ["data"]).requiresDirectImages === true || prepared.requiresDirectImages === true;
  if (wantsFrames && tool === "text2video" && isFromPictures(state)) {
    return { uploads: [], frames: await buildRunwareFrameImages(pictures) };
  }
  return { uploads: await uploadPictures(prepared, pictures, isCurrent), frames: [] };
}

function newOrder(
  tool: VideoToolId,
  state: AiVideoRequestState,
  { orderId, price }: { orderId: string; price: number },
): AiVideoOrderRecord {
  const { selectedTemplate } = state;
  return {
    id: orderId,
    orderId,
    state: "created",
    status: "created",
    wasNeverPlaced: false,
    mode: tool,
    title: titleOf(tool, state),
    ...(tool === "templates" &&
      selectedTemplate && {
        templateCode: getTemplateId(selectedTemplate),
        templateThumb: getTemplateThumb(selectedTemplate),
        templatePreview: getTemplatePreview(selectedTemplate),
      }),
    price,
    currency: "YER",
    createdAt: correctedNow().toISOString(),
  };
}

/** The title distinguishes the video from others in the library. */
export function titleOf(tool: VideoToolId, { forms, selectedTemplate }: AiVideoRequestState): string {
  if (tool === "templates") return getTemplateTitle(selectedTemplate ?? {});
  return forms[tool].prompt.trim().slice(0, TITLE_LENGTH);
}
