/*
 * Describes an order in the words, choices and pictures by which the agent recognises it. The tool
 * and the form's state are first turned into a request body, and then `describeRequest` goes
 * through a table that gives each field either readable parts or "invisible". Values that the body
 * can't supply here, such as the pictures, are read from the state instead.
 */
import { describeRequest, type OrderDescription } from "../../../../services/orderDescription";
import { orderedPhoto } from "../../shared/orderedWork";
import { AI_VIDEO_MOVEMENT_OPTIONS } from "../catalog/builtInCatalog";
import { getAspectRatioTitle, getRemoteModelTitle } from "../catalog/models";
import { getTemplateTitle } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import { type AiVideoBody, buildAiVideoCreatePayload, isFromPictures } from "../request/payloads";
import { picturesOf, type AiVideoRequestState } from "../request/requestState";

/** What the agent sees of the tool's order. */
export function videoDescription(tool: VideoToolId, state: AiVideoRequestState): OrderDescription {
  // The order id, uploads and frames are empty because a description is also needed before an
  // order is placed, when there is nothing uploaded to refer to.
  const payload = buildAiVideoCreatePayload(tool, state, { orderId: "", uploads: [], frames: [] });
  const chosen = (...choices: string[]) => ({ choices });
  return describeRequest<AiVideoBody>(
    { ...payload, maxAuthorizedAmount: 0 },
    {
      uploads: () => ({ files: picturesOf(tool, state).map(orderedPhoto) }),
      bgm: (isOn) => (isOn ? chosen("موسيقى خلفية") : {}),
      movementAmplitude: (movement) => chosen(movementTitle(movement)),
      // A template order shows its template's title further down, so no model is listed for it.
      modelId: () => (tool === "templates" ? {} : chosen(getRemoteModelTitle(state.models[tool]))),
      duration: (seconds) => chosen(`${seconds} ث`),
      // Follows from the model of the other tools.
      resolution: (resolution) => (tool === "text2video" ? chosen(resolution) : {}),
      aspectRatio: (ratio) => (isFromPictures(state) ? {} : chosen(getAspectRatioTitle(ratio))),
      templateCode: () => ({ words: [getTemplateTitle(state.selectedTemplate ?? {})] }),
      referenceName: (name) => ({ words: [name] }),
      prompt: (prompt) => ({ words: [prompt] }),
      // Follows from the model and the pictures.
      mode: "invisible",
      frameImages: "invisible",
      imageCount: "invisible",
      orderId: "invisible",
      maxAuthorizedAmount: "invisible",
    },
  );
}

/** Empty for automatic movement. */
function movementTitle(movement: string): string {
  // An id that isn't among the options has no title and gives the empty text too.
  const { id, title } = AI_VIDEO_MOVEMENT_OPTIONS.find((option) => option.id === movement) ?? {};
  return title && id !== "auto" ? `حركة: ${title}` : "";
}
