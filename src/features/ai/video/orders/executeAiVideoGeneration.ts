import { firstText } from "../../../../lib/text";
import { positiveNumber } from "../../../../lib/numbers";
import { firstPresent } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { paidAttempt, type PaidOutcome } from "../../../../services/paidAttempts";
import {
  hasFailed,
  leavesOutcomeOpen,
  replyData,
  replyText,
  type ReplyEnvelope,
} from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { beginWork } from "../../../../services/workUnderWay";
import { getTemplateId, getTemplatePreview, getTemplateThumb, getTemplateTitle } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import {
  buildAiVideoCreatePayload,
  buildAiVideoPreparePayload,
  isFromPictures,
  sameVideo,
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
  /** The account that began is still signed in. */
  isCurrent: () => boolean;
}

export interface SentOrder extends PaidOutcome {
  order: AiVideoOrderRecord;
}

/** One paid video: price, yes, pictures, stored order, and only then the order itself. Null when it was stopped. */
export async function executeAiVideoGeneration(
  tool: VideoToolId,
  state: AiVideoRequestState,
  { scope, onQuote, onRefused, onSubmitted, isCurrent }: GenerationOptions,
): Promise<SentOrder | null> {
  const prepared = await API.prepareAiVideo(buildAiVideoPreparePayload(tool, state));
  if (!isCurrent()) return null;
  const data = replyData(prepared, ["data"]);
  const orderId = firstText(data.orderId, prepared.orderId);
  // Without its id nobody could ever ask what became of a lost order.
  if (hasFailed(prepared) || !orderId) {
    if (!leavesOutcomeOpen(prepared)) onRefused();
    throw new Error(replyText(prepared, "تعذر تجهيز الطلب."));
  }
  const price = readPrice(firstPresent(data.price, prepared.price));
  if (!(await onQuote({ price, currency: "YER" })) || !price || !isCurrent()) return null;

  const endWork = beginWork();
  try {
    const transferred = await transferPictures(tool, state, prepared, isCurrent);
    if (!transferred || !isCurrent()) return null;
    const body = {
      ...buildAiVideoCreatePayload(tool, state, { orderId, ...transferred }),
      maxAuthorizedAmount: price,
    };
    const order = newOrder(tool, state, orderId);
    await onSubmitted(order);
    if (!isCurrent()) return null;
    const outcome = await paidAttempt(
      scope,
      order.sameOrder,
      (requestId) => API.createAiVideo({ ...body, client_trx_id: requestId }),
      { quote: orderId },
    );
    return { ...outcome, order };
  } finally {
    endWork();
  }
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
) {
  const pictures = picturesOf(tool, state);
  const wantsFrames =
    replyData(prepared, ["data"]).requiresDirectImages === true || prepared.requiresDirectImages === true;
  if (wantsFrames && tool === "text2video" && isFromPictures(state)) {
    return { uploads: [], frames: await buildRunwareFrameImages(pictures) };
  }
  const uploads = await uploadPictures(prepared, pictures, isCurrent);
  return uploads && { uploads, frames: [] };
}

function newOrder(tool: VideoToolId, state: AiVideoRequestState, orderId: string): AiVideoOrderRecord {
  const { selectedTemplate, prices } = state;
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
    price: prices[tool],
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
