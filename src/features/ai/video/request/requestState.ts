/*
 * Combines the catalog, the entered forms and the current selections into one consistent snapshot.
 * Forms are first fitted to the catalog, then models are looked up from the fitted forms, and
 * prices from both. Validation and payloads read this result, so they work with the same choices
 * that were priced.
 */
import type { PickedImage } from "../../shared/pickedImage";
import { getModelPriceValue, getText2VideoPriceValue, type AiVideoModel } from "../catalog/models";
import type { AiVideoCatalog } from "../catalog/normalizeCatalogResponse";
import { getTemplatePriceValue, type AiVideoTemplate } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import type { AiVideoOrderRecord } from "../orders/videoRecords";
import type { AiVideoReference } from "../references/useAiVideoReferenceLibrary";
import { chosenModel, fitForm, type ModelTool, type VideoForms } from "./videoForms";

/** A snapshot of everything that an order is made of. */
export interface AiVideoRequestState {
  forms: VideoForms;
  models: Readonly<Record<ModelTool, AiVideoModel>>;
  /** In rials; 0 if the choice has no price. */
  prices: Readonly<Record<VideoToolId, number>>;
  selectedTemplate: AiVideoTemplate | null;
  selectedReference: AiVideoReference | null;
  activeOrder: AiVideoOrderRecord | null;
}

export function readRequestState(
  catalog: AiVideoCatalog,
  entered: VideoForms,
  chosen: Pick<AiVideoRequestState, "selectedTemplate" | "selectedReference" | "activeOrder">,
): AiVideoRequestState {
  // Replaces choices the catalog doesn't offer. With models of 3 or 5 seconds, an entered model
  // "renamed" and 8 seconds become the model "img2video_a" and 5 seconds.
  const fit = (tool: ModelTool) => fitForm(tool, entered[tool], catalog);
  // The templates form is passed on as entered, because a template has no model to fit it to.
  const forms: VideoForms = {
    text2video: fit("text2video"),
    templates: entered.templates,
    img2video: fit("img2video"),
    startend: fit("startend"),
    reference: fit("reference"),
  };
  // Must read the fitted forms: with the entered ones, the price could belong to a model or
  // duration that isn't shown.
  const modelOf = (tool: ModelTool) => chosenModel(tool, forms[tool], catalog);
  const priceOf = (tool: ModelTool) =>
    getModelPriceValue(modelOf(tool), forms[tool].resolution, forms[tool].duration);
  // Taken apart here because a text2video price also depends on the aspect ratio, which priceOf
  // doesn't pass.
  const { resolution, aspectRatio, duration } = forms.text2video;
  return {
    ...chosen,
    forms,
    models: {
      text2video: modelOf("text2video"),
      img2video: modelOf("img2video"),
      startend: modelOf("startend"),
      reference: modelOf("reference"),
    },
    prices: {
      text2video: getText2VideoPriceValue(modelOf("text2video"), resolution, aspectRatio, duration),
      templates: chosen.selectedTemplate ? getTemplatePriceValue(chosen.selectedTemplate) : 0,
      img2video: priceOf("img2video"),
      startend: priceOf("startend"),
      reference: priceOf("reference"),
    },
  };
}

/** The order's pictures, in the user's sequence. */
export function picturesOf(
  tool: VideoToolId,
  { forms, selectedReference }: AiVideoRequestState,
): readonly PickedImage[] {
  // A reference order uses the saved pictures, and gives an empty list while none is selected. The
  // other tools use the pictures in their own form.
  return tool === "reference" ? (selectedReference?.images ?? []) : forms[tool].images;
}
