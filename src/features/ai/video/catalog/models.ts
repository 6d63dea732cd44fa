import { toNumber } from "../../../../lib/numbers";
import { firstText, text } from "../../../../lib/text";
import { asList, asRecord, firstPresent, ownValue } from "../../../../lib/values";
import { AI_VIDEO_IMAGE_MODELS, AI_VIDEO_TEXT_MODELS } from "./builtInCatalog";

/** A model as the server lists it. Missing fields are taken from the built-in model with the same id. */
export interface AiVideoModel {
  id?: unknown;
  code?: unknown;
  modelId?: unknown;
  title?: unknown;
  /** Seconds. */
  durations?: unknown;
  resolutions?: unknown;
  aspectRatios?: unknown;
  /** By resolution and seconds; for videos from a text by resolution, aspect ratio and seconds. */
  prices?: unknown;
  [field: string]: unknown;
}

export const getRemoteModelId = ({ id, code, modelId }: AiVideoModel) => firstText(id, code, modelId);

export function getRemoteModelTitle(model: AiVideoModel): string {
  return firstText(model.title, builtInModel(model)?.title) || "نموذج فيديو";
}

export function getRemoteModelDurations(model: AiVideoModel): number[] {
  const own = asList(model.durations);
  if (own.length) return own.map(toNumber).filter((seconds) => seconds > 0);
  return builtInModel(model)?.durations ?? [5, 6, 7, 8, 9, 10];
}

export function getRemoteModelResolutions(model: AiVideoModel): string[] {
  return ownTexts(model.resolutions) ?? builtInModel(model)?.resolutions ?? ["720p"];
}

export function getRemoteModelAspectRatios(model: AiVideoModel): string[] {
  return ownTexts(model.aspectRatios) ?? builtInModel(model)?.aspectRatios ?? ["9:16", "16:9"];
}

const ASPECT_RATIO_TITLES: Readonly<Record<string, string>> = { "9:16": "عمودي 9:16", "16:9": "أفقي 16:9" };

export function getAspectRatioTitle(ratio: string): string {
  return ownValue(ASPECT_RATIO_TITLES, ratio) ?? (ratio || "النسبة");
}

/** In rials; 0 if the model has no price for the choice. */
export function getModelPriceValue(model: AiVideoModel, resolution: string, seconds: number): number {
  return priceAt(model.prices, [resolution, String(seconds)]);
}

/** The same for videos from a text. */
export function getText2VideoPriceValue(
  model: AiVideoModel,
  resolution: string,
  aspectRatio: string,
  seconds: number,
): number {
  return priceAt(model.prices, [resolution, aspectRatio, String(seconds)]);
}

function priceAt(prices: unknown, path: readonly string[]): number {
  const entry = path.reduce<unknown>((table, key) => ownValue(asRecord(table), key), prices);
  const { price, saleYER, salePriceYER } = asRecord(entry);
  return toNumber(firstPresent(price, saleYER, salePriceYER));
}

function ownTexts(list: unknown): string[] | null {
  const texts = asList(list).map(text);
  return texts.length ? texts : null;
}

function builtInModel(model: AiVideoModel) {
  const modelId = getRemoteModelId(model);
  return [...AI_VIDEO_IMAGE_MODELS, ...AI_VIDEO_TEXT_MODELS].find(({ id }) => id === modelId);
}
