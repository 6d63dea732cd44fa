/*
 * Turns a reply of unknown shape into a complete AiVideoCatalog, so that its readers need not
 * check for absent lists. The reply is unwrapped, entries that are not records are dropped, and
 * what is left of each list is used or replaced. The stored copy takes the same path, wrapped as a
 * reply, and an empty object gives the catalogue with which the store starts.
 */
import { firstText, text } from "../../../../lib/text";
import { asList, isRecord } from "../../../../lib/values";
import { replyData } from "../../../../services/replies";
import {
  AI_VIDEO_IMAGE_MODELS,
  AI_VIDEO_TEMPLATE_CATEGORIES,
  AI_VIDEO_TEXT_MODELS,
  DEFAULT_REFERENCE_MODELS,
  type Choice,
} from "./builtInCatalog";
import type { AiVideoModel } from "./models";
import type { AiVideoTemplate } from "./templates";

export interface AiVideoCatalog {
  categories: readonly Choice[];
  templates: readonly AiVideoTemplate[];
  text2videoModels: readonly AiVideoModel[];
  img2videoModels: readonly AiVideoModel[];
  startEndModels: readonly AiVideoModel[];
  referenceModels: readonly AiVideoModel[];
}

/** The server's catalogue. Missing parts are built in, except for the templates. */
export function normalizeCatalogResponse(reply: unknown): AiVideoCatalog {
  // Unwrapped twice: first from one of three envelope names, then from a data field that may lie
  // inside it.
  const body = replyData(replyData(reply, ["catalog", "data", "result"]), ["data"]);
  const categories = asList(body.categories).filter(isRecord).map(readCategory);
  // Read ahead of the result because the start and end models are derived from this list when the
  // server has none of its own.
  const img2videoModels = modelsOr(AI_VIDEO_IMAGE_MODELS, body.img2videoModels);
  return {
    categories: categories.length ? categories : AI_VIDEO_TEMPLATE_CATEGORIES,
    templates: asList(body.templates).filter(isRecord),
    text2videoModels: modelsOr(AI_VIDEO_TEXT_MODELS, body.text2videoModels),
    img2videoModels,
    startEndModels: modelsOr(img2videoModels.map(toStartEndModel), body.startEndModels),
    referenceModels: modelsOr(DEFAULT_REFERENCE_MODELS, body.referenceModels),
  };
}

/**
 * Counts after filtering, so a list like ["x"] falls back just as an empty one does.
 */
function modelsOr(builtIn: readonly AiVideoModel[], list: unknown): readonly AiVideoModel[] {
  const models = asList(list).filter(isRecord);
  return models.length ? models : builtIn;
}

function readCategory({ id, title }: AiVideoTemplate): Choice {
  return { id: text(id), title: firstText(title, id) };
}

/** The models that animate one picture also make transitions between two. */
function toStartEndModel(model: AiVideoModel): AiVideoModel {
  // Only a leading img2video_ is exchanged: img2video_q2_turbo becomes startend_q2_turbo. Id and
  // code fill in for each other, and the prices, durations and resolutions are carried over
  // unchanged.
  const { id, code, title } = model;
  const startEnd = (name: string) => name.replace(/^img2video_/, "startend_");
  return {
    ...model,
    id: startEnd(firstText(id, code)),
    code: startEnd(firstText(code, id)),
    title: text(title).replace("سريع", "انتقال سريع").replace("احترافي", "انتقال احترافي"),
  };
}
