/*
 * Turns a request state into the bodies of the two requests. Both share orderedVideo, so the video
 * that is priced and the one that is ordered have the same choices. The price request adds a
 * description of the pictures, while the order adds the receipts or frames of their transfer. The
 * key made by describeVideo includes the picture records themselves, so replacing a picture
 * changes it.
 */
import type { PickedImage } from "../../shared/pickedImage";
import { getTemplateId, getTemplateMinImages } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import type { AiUploadReceipt, DirectFrame } from "../orders/pictureTransfer";
import { picturesOf, type AiVideoRequestState } from "./requestState";
import { PROMPT_LIMIT } from "./validation";
import { veoInputMode } from "./videoForms";

/** The body of the price request, which also asks for upload links. */
export function buildAiVideoPreparePayload(tool: VideoToolId, state: AiVideoRequestState) {
  return { ...orderedVideo(tool, state), ...announcedPictures(tool, state) };
}

/** The order's pictures: uploaded, or inside the order itself. */
export interface TransferredPictures {
  uploads: readonly AiUploadReceipt[];
  frames: readonly DirectFrame[];
}

/** The body of the order, once the pictures are uploaded. */
export function buildAiVideoCreatePayload(
  tool: VideoToolId,
  state: AiVideoRequestState,
  { orderId, uploads, frames }: TransferredPictures & { orderId: string },
) {
  // Frames go into the order just for a text2video made from pictures. imageCount is then the
  // number of frames passed in, not of pictures picked. For other orders, spreading false adds no
  // field.
  const hasFrames = tool === "text2video" && isFromPictures(state);
  return {
    orderId,
    uploads,
    ...orderedVideo(tool, state),
    ...(hasFrames && { frameImages: frames, imageCount: frames.length }),
  };
}

/** What is sent when the agent has confirmed the price. */
export type AiVideoBody = ReturnType<typeof buildAiVideoCreatePayload> & { maxAuthorizedAmount: number };

/** Changes as soon as anything in the order changes. */
export const describeVideo = (tool: VideoToolId, state: AiVideoRequestState): string =>
  JSON.stringify([orderedVideo(tool, state), picturesOf(tool, state)]);

export const isFromPictures = ({ forms }: AiVideoRequestState) => forms.text2video.inputMode !== "text";

function orderedVideo(tool: VideoToolId, state: AiVideoRequestState) {
  const { modelId, duration, resolution, aspectRatio, movement, bgm, prompt } = state.forms[tool];
  if (tool === "templates") {
    const templateCode = state.selectedTemplate ? getTemplateId(state.selectedTemplate) : "";
    // Returns before the model fields are read into a body: a template order has no model,
    // duration or prompt.
    return { mode: "vidu_template", templateCode, bgm };
  }
  // Trimmed before it is cut, so spaces at the ends don't use up the limit.
  const video = { modelId, duration, resolution, prompt: prompt.trim().slice(0, PROMPT_LIMIT) };
  if (tool === "text2video") {
    // With pictures, the form's aspect ratio is not sent, as the video takes that of its input.
    return isFromPictures(state)
      ? { mode: "runware_image2video", ...video, aspectRatio: "same_as_input" }
      : { mode: "runware_text2video", ...video, aspectRatio };
  }
  const moving = { ...video, movementAmplitude: movement, bgm };
  if (tool === "img2video") return { mode: "vidu_img2video", ...moving };
  if (tool === "startend") return { mode: "vidu_start_end", ...moving };
  return { mode: "vidu_reference", ...moving, referenceName: state.selectedReference?.name || "مرجع" };
}

function announcedPictures(tool: VideoToolId, state: AiVideoRequestState) {
  const images = picturesOf(tool, state).map(describe);
  switch (tool) {
    case "text2video":
      // The count comes from the input mode, not from the pictures picked: "start_end" gives 2.
      return isFromPictures(state) ? { imageCount: veoInputMode(state.forms.text2video).requiredImages } : {};
    case "img2video":
      // The one picture's fields are spread into the body itself, without a list. Without a
      // picture, the defaults of describe are sent.
      return images[0] ?? describe({});
    case "startend":
      return { imageCount: 2, images: images.slice(0, 2) };
    case "reference":
      return { imageCount: images.length, images };
    case "templates": {
      // Until pictures are picked, the template's minimum stands in for their number: one that
      // needs 1 gives imageCount 1 with an empty list.
      const min = state.selectedTemplate ? getTemplateMinImages(state.selectedTemplate) : 1;
      return { imageCount: images.length || min, images };
    }
  }
}

const describe = ({ mimeType, fileSize }: Partial<PickedImage>) => ({
  mimeType: mimeType || "image/jpeg",
  fileSize: fileSize || null,
});
