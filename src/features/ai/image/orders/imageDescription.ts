import { describeRequest, type OrderDescription } from "../../../../services/orderDescription";
import { orderedPhoto } from "../../shared/orderedWork";
import { AI_IMAGE_FAMILIES, getAiImageVariant } from "../request/imageModels";
import { buildAiImagePayload, type AiImageInput } from "../request/imageRequest";
import type { AiImageOrder } from "./imageRecords";

/** What the agent sees of an order for this input. */
export function imageDescription(input: AiImageInput): OrderDescription {
  const payload = buildAiImagePayload(input, "");
  return describeRequest<AiImageOrder["body"]>(
    { ...payload, quoteToken: "", prepareId: null, uploads: [] },
    {
      family: (family) => ({ choices: AI_IMAGE_FAMILIES.filter(({ id }) => id === family).map(titleOf) }),
      variant: (variant) => ({ choices: [getAiImageVariant(payload.family, variant)?.title ?? ""] }),
      images: () => ({ files: input.images.map(orderedPhoto) }),
      prompt: (prompt) => ({ words: [prompt] }),
      // The same values for other servers.
      preferredFamily: "invisible",
      userSelectedModelId: "invisible",
      preferredModelId: "invisible",
      modelVariant: "invisible",
      // Each version has one quality.
      quality: "invisible",
      openaiQuality: "invisible",
      gptQuality: "invisible",
      modelQuality: "invisible",
      imageCount: "invisible",
      uploads: "invisible",
      prepareId: "invisible",
      quoteToken: "invisible",
      orderId: "invisible",
    },
  );
}

const titleOf = ({ title }: { title: string }) => title;
