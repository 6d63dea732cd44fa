import { asRecord, type Values } from "../../../../lib/values";
import type { PickedImage } from "../../shared/pickedImage";
import { getDefaultImageModel, getDefaultTextModel } from "../catalog/builtInCatalog";
import {
  getRemoteModelAspectRatios,
  getRemoteModelDurations,
  getRemoteModelId,
  getRemoteModelResolutions,
  type AiVideoModel,
} from "../catalog/models";
import type { AiVideoCatalog } from "../catalog/normalizeCatalogResponse";
import { VEO3_INPUT_MODES, type VeoInputModeId, type VideoToolId } from "../catalog/tools";

/** The tools for which the user chooses a model. */
export type ModelTool = Exclude<VideoToolId, "templates">;

/** The input for one tool. Each tool uses only some of the fields. */
export interface VideoForm {
  modelId: string;
  /** Seconds. */
  duration: number;
  resolution: string;
  aspectRatio: string;
  inputMode: VeoInputModeId;
  movement: string;
  /** Background music. */
  bgm: boolean;
  /** As typed. */
  prompt: string;
  /** For the tool with saved references: the pictures of the next one to save. */
  images: readonly PickedImage[];
}

export type VideoForms = Readonly<Record<VideoToolId, VideoForm>>;

const FIRST_FORM: VideoForm = {
  modelId: "",
  duration: 5,
  resolution: "720p",
  aspectRatio: "9:16",
  inputMode: "text",
  movement: "auto",
  bgm: false,
  prompt: "",
  images: [],
};

export const FIRST_FORMS: VideoForms = {
  text2video: { ...FIRST_FORM, modelId: getDefaultTextModel().id, duration: 4 },
  templates: FIRST_FORM,
  img2video: { ...FIRST_FORM, modelId: getDefaultImageModel().id },
  startend: FIRST_FORM,
  reference: FIRST_FORM,
};

/** Removes texts and pictures, which the next account must not see. The video settings stay. */
export function withoutContent(forms: VideoForms): VideoForms {
  const emptied = Object.entries(forms).map(([tool, form]) => [tool, { ...form, prompt: "", images: [] }]);
  return Object.fromEntries(emptied) as VideoForms;
}

/** Brings back stored forms without their pictures. A form in which something was typed since stays as it is. */
export function withEarlierForms(forms: VideoForms, earlier: Values): VideoForms {
  const restored = Object.entries(forms).map(([tool, form]) => {
    const entries = Object.entries(asRecord(earlier[tool])).filter(
      // Another version of the app may have stored values of other types.
      ([field, value]) => field !== "images" && typeof value === typeof form[field as keyof VideoForm],
    );
    return [tool, form.prompt ? form : { ...form, ...Object.fromEntries(entries) }];
  });
  return Object.fromEntries(restored) as VideoForms;
}

export function veoInputMode({ inputMode }: VideoForm) {
  return VEO3_INPUT_MODES.find(({ id }) => id === inputMode) ?? VEO3_INPUT_MODES[0];
}

/** Removes pictures that the input mode doesn't use. */
export function withInputMode(form: VideoForm, inputMode: VeoInputModeId): VideoForm {
  const { requiredImages } = veoInputMode({ ...form, inputMode });
  return { ...form, inputMode, images: form.images.slice(0, requiredImages) };
}

const MODEL_LISTS = {
  text2video: "text2videoModels",
  img2video: "img2videoModels",
  startend: "startEndModels",
  reference: "referenceModels",
} as const;

export const modelsOf = (tool: ModelTool, catalog: AiVideoCatalog) => catalog[MODEL_LISTS[tool]];

export function chosenModel(tool: ModelTool, form: VideoForm, catalog: AiVideoCatalog): AiVideoModel {
  const models = modelsOf(tool, catalog);
  return models.find((model) => getRemoteModelId(model) === form.modelId) ?? models[0] ?? {};
}

/** Replaces choices that the model doesn't offer, so that the same form is shown, priced and ordered. */
export function fitForm(tool: ModelTool, form: VideoForm, catalog: AiVideoCatalog): VideoForm {
  const model = chosenModel(tool, form, catalog);
  const resolutions = getRemoteModelResolutions(model);
  const isText = tool === "text2video";
  return {
    ...form,
    modelId: getRemoteModelId(model),
    duration: offered(form.duration, getRemoteModelDurations(model), isText ? 4 : 5),
    resolution: offered(form.resolution, resolutions, isText ? "720p" : resolutions[0]),
    aspectRatio: offered(form.aspectRatio, getRemoteModelAspectRatios(model), "9:16"),
  };
}

function offered<Value>(held: Value, choices: readonly Value[], preferred: Value | undefined): Value {
  if (choices.includes(held)) return held;
  return choices.find((choice) => choice === preferred) ?? choices[0] ?? held;
}
