/*
 * Turns the form's input for a picture order into the description and summary that the agent
 * reads. The input first goes through the builder of the request payload, so the description
 * covers the fields of an order's body. A field is then given as choices, files or words, or
 * marked invisible. The summary adds a name made from the prompt and a price text.
 */
import type { OrderSummary } from "../../../../services/openOrders";
import { describeRequest, type OrderDescription } from "../../../../services/orderDescription";
import { orderedPhoto } from "../../shared/orderedWork";
import { orderName } from "../../shared/orderName";
import {
  AI_IMAGE_FAMILIES,
  AI_IMAGE_FAMILY_TYPES,
  type AiImageFamilyId,
  getAiImageVariant,
} from "../request/imageModels";
import { buildAiImagePayload, type AiImageInput } from "../request/imageRequest";
import type { AiImageOrder } from "./imageRecords";

/** What the agent sees of an order for this input. */
export function imageDescription(input: AiImageInput): OrderDescription {
  const payload = buildAiImagePayload(input, "");
  // An order's body also has a token, a preparation id and uploads. They are filled in to complete
  // the type, and marked invisible below.
  return describeRequest<AiImageOrder["body"]>(
    { ...payload, quoteToken: "", prepareId: null, uploads: [] },
    {
      family: (family) => ({ choices: [familyTitle(family)] }),
      // Looked up within the payload's family. An unknown variant gives an empty title instead of
      // an error.
      variant: (variant) => ({ choices: [getAiImageVariant(payload.family, variant)?.title ?? ""] }),
      // Reads the form's own photos and ignores the payload's value.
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

export const imageSummary = (input: AiImageInput, price = ""): OrderSummary => ({
  what: orderName("صورة", input.prompt),
  price,
  description: imageDescription(input),
});

/** Empty for the first family, which makes every kind of picture. */
const familyTitle = (family: AiImageFamilyId): string =>
  AI_IMAGE_FAMILIES.find(({ id }) => id === family && id !== AI_IMAGE_FAMILY_TYPES.SMART)?.title ?? "";
