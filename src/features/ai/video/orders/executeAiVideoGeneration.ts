import { payOnce, type Payment } from "../../../../frame/payOnce";
import { rialsText } from "../../../../lib/money";
import { positiveNumber } from "../../../../lib/numbers";
import { firstText } from "../../../../lib/text";
import { firstPresent } from "../../../../lib/values";
import { API } from "../../../../services/api";
import {
  hasFailed,
  leavesOutcomeOpen,
  replyData,
  replyText,
  type ReplyEnvelope,
} from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { getTemplateId, getTemplatePreview, getTemplateThumb, getTemplateTitle } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import {
  buildAiVideoCreatePayload,
  buildAiVideoPreparePayload,
  isFromPictures,
  sameVideo,
  type TransferredPictures,
} from "../request/payloads";
import { picturesOf, type AiVideoRequestState } from "../request/requestState";
import { buildRunwareFrameImages, uploadPictures } from "./pictureTransfer";
import type { AiVideoOrderRecord } from "./videoRecords";

/** What the server asks for a video; 0 when it named no price that could be confirmed. */
export interface MediaQuote {
  price: number;
  currency: "YER";
}

const TITLE_LENGTH = 120;

interface GenerationOptions {
  scope: AccountScope;
  /** Asks the person; nothing is sent unless the answer is true. */
  onQuote: (quote: MediaQuote) => Promise<boolean>;
  /** The server does not make such a video, or not any more. */
  onRefused: () => void;
  /** Stores the order; one that cannot be stored is not paid for. */
  onSubmitted: (order: AiVideoOrderRecord) => Promise<void>;
  /** The stored order was not sent after all. */
  onUnsent: (order: AiVideoOrderRecord) => Promise<unknown>;
  /** The account that began is still signed in. */
  isCurrent: () => boolean;
  /** Shows how the order ended; without an attempt it was not sent. */
  tell: (order: AiVideoOrderRecord, ...outcome: Parameters<Payment["tell"]>) => Promise<boolean>;
}

/** One paid video: price, yes, pictures, stored order, and only then the order itself. */
export async function executeAiVideoGeneration(
  tool: VideoToolId,
  state: AiVideoRequestState,
  { scope, onQuote, onRefused, onSubmitted, onUnsent, isCurrent, tell }: GenerationOptions,
): Promise<void> {
  const prepared = await API.prepareAiVideo(buildAiVideoPreparePayload(tool, state));
  if (!isCurrent()) return;
  const data = replyData(prepared, ["data"]);
  const orderId = firstText(data.orderId, prepared.orderId);
  // Without its id nobody could ever ask what became of a lost order.
  if (hasFailed(prepared) || !orderId) {
    if (!leavesOutcomeOpen(prepared)) onRefused();
    throw new Error(replyText(prepared, "تعذر تجهيز الطلب."));
  }
  const price = readPrice(firstPresent(data.price, prepared.price));
  if (!(await onQuote({ price, currency: "YER" })) || !price) return;

  const order = { ...newOrder(tool, state, orderId), price };
  let pictures: TransferredPictures = { uploads: [], frames: [] };
  await payOnce({
    scope,
    order: order.sameOrder,
    price: rialsText(price, 3),
    quote: orderId,
    isWanted: isCurrent,
    async prepare() {
      pictures = await transferPictures(tool, state, prepared, isCurrent);
      if (isCurrent()) await onSubmitted(order);
    },
    undoPrepare: () => onUnsent(order),
    send: ({ id }) =>
      API.createAiVideo({
        ...buildAiVideoCreatePayload(tool, state, { orderId, ...pictures }),
        maxAuthorizedAmount: price,
        client_trx_id: id,
      }),
    tell: (...outcome) => tell(order, ...outcome),
  });
}

/** Only a number above 0, also as a text, is a price. */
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

function newOrder(tool: VideoToolId, state: AiVideoRequestState, orderId: string): AiVideoOrderRecord {
  const { selectedTemplate } = state;
  return {
    id: orderId,
    orderId,
    state: "created",
    status: "created",
    mode: tool,
    title: titleOf(tool, state),
    ...(tool === "templates" &&
      selectedTemplate && {
        templateCode: getTemplateId(selectedTemplate),
        templateThumb: getTemplateThumb(selectedTemplate),
        templatePreview: getTemplatePreview(selectedTemplate),
      }),
    currency: "YER",
    createdAt: new Date().toISOString(),
    sameOrder: sameVideo(tool, state),
  };
}

/** In the library one film is told from another by the words that it was ordered with. */
function titleOf(tool: VideoToolId, { forms, selectedTemplate }: AiVideoRequestState): string {
  if (tool === "templates") return getTemplateTitle(selectedTemplate ?? {});
  return forms[tool].prompt.trim().slice(0, TITLE_LENGTH);
}
