import { positiveNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asList, asRecord, firstNonEmpty, firstPresent, type Values } from "../../../lib/values";
import { replyData } from "../../../services/replies";
import { normalizeFidelityPresets, type FidelityPresets } from "./fidelityPresets";
import { DEFAULT_AI_MUSIC_COVER_MODELS, type MusicModel } from "./musicChoices";

export interface MusicCoverLimits {
  titleChars: number;
  styleChars: number;
  negativeTagsChars: number;
  lyricsChars: number;
  /** For a song whose length the user chooses, in seconds. */
  durationMinSeconds: number;
  durationMaxSeconds: number;
}

/** The quality tiers in which the server understands a described song, by the name of the operation. */
type UnderstandingOperation = "composition_text" | "composition_text_pro";

export interface CompositionCapabilities {
  enabled: boolean;
  understanding: Record<UnderstandingOperation, { enabled: boolean }>;
}

const EDIT_MODES = ["replace", "extend"] as const;
const SEPARATION_MODES = ["separate_vocal", "split_stem", "split_stem_advanced"] as const;

type MusicEditMode = (typeof EDIT_MODES)[number];
export type MusicSeparationMode = (typeof SEPARATION_MODES)[number];

/** How the server can process a finished track. */
export interface MusicProcessingCapabilities {
  lyricsTiming: boolean;
  editModes: MusicEditMode[];
  wav: boolean;
  /** The server also separates recordings that the user uploads. */
  uploadSeparation: boolean;
  separationModes: MusicSeparationMode[];
  /** For "split_stem_advanced". */
  stemNames: string[];
}

/** What the server offers right now. Every field has a value, whatever the server left out. */
export interface MusicCoverCatalog {
  /** Orders that start from a recording are open. For songs that are composed, see `composition`. */
  enabled: boolean;
  /** Pays with music points first, then with the wallet. Null: only with the wallet. */
  paymentRouting: "points_then_wallet_v1" | null;
  composition: CompositionCapabilities;
  /** A finished track or an earlier upload may be the source of an order. */
  supportsGeneratedSource: boolean;
  processing: MusicProcessingCapabilities;
  /** The model that is selected at first, under both of its names. */
  model: MusicModel;
  defaultModel: MusicModel;
  models: MusicModel[];
  fidelityPresets: FidelityPresets;
  /** The limit for a source recording; 0 if the server sets none. */
  maxFileBytes: number;
  maxDurationSeconds: number;
  /** The types allowed for a source recording. Empty: all types. */
  acceptedMimeTypes: string[];
  limits: MusicCoverLimits;
}

export const DEFAULT_AI_MUSIC_COVER_LIMITS: Readonly<MusicCoverLimits> & {
  readonly acceptedMimeTypes: readonly string[];
} = {
  titleChars: 80,
  styleChars: 1000,
  negativeTagsChars: 200,
  lyricsChars: 5000,
  durationMinSeconds: 10,
  durationMaxSeconds: 360,
  acceptedMimeTypes: [
    "audio/mpeg",
    "audio/mp3",
    "audio/wav",
    "audio/x-wav",
    "audio/mp4",
    "audio/m4a",
    "audio/x-m4a",
    "audio/aac",
    "audio/ogg",
    "audio/flac",
    "audio/x-flac",
  ],
};

const MAX_STEMS = 64;
/** A stem's name is shorter than this. */
const STEM_NAME_LIMIT = 80;

export function normalizeMusicCoverCatalog(reply: unknown = {}): MusicCoverCatalog {
  const server = replyData(replyData(reply), ["catalog"]);
  const limits = asRecord(server.limits);
  const models = readModels(server);
  return {
    enabled: server.enabled !== false && server.active !== false,
    paymentRouting: server.paymentRouting === "points_then_wallet_v1" ? server.paymentRouting : null,
    composition: readComposition(asRecord(server.composition)),
    supportsGeneratedSource: server.supportsGeneratedSource === true,
    processing: readProcessing(asRecord(server.processing)),
    ...models,
    fidelityPresets: normalizeFidelityPresets(server.fidelityPresets),
    maxFileBytes: positiveNumber(firstPresent(server.maxFileBytes, limits.maxFileBytes)),
    maxDurationSeconds: positiveNumber(firstPresent(server.maxDurationSeconds, limits.maxDurationSeconds)),
    acceptedMimeTypes: readMimeTypes(server.acceptedMimeTypes, limits.acceptedMimeTypes),
    limits: readLimits(limits),
  };
}

function readModels(server: Values): Pick<MusicCoverCatalog, "model" | "defaultModel" | "models"> {
  const wanted = modelName(firstNonEmpty(server.defaultModel, server.model)) || "V6";
  const [requested] = knownAmong([wanted], DEFAULT_AI_MUSIC_COVER_MODELS);
  const offered = knownAmong(asList(server.models).map(modelName), DEFAULT_AI_MUSIC_COVER_MODELS);
  const models = offered.length ? offered : [requested ?? "V6"];
  const [first = "V6"] = models;
  const model = requested && models.includes(requested) ? requested : first;
  return { model, defaultModel: model, models };
}

const modelName = (value: unknown) => text(value).toUpperCase();

function readComposition(server: Values): CompositionCapabilities {
  const enabled = server.contractVersion === 1 && server.enabled === true;
  const understanding = asRecord(server.understanding);
  const offers = (operation: UnderstandingOperation) => ({
    enabled: enabled && asRecord(understanding[operation]).enabled === true,
  });
  return {
    enabled,
    understanding: {
      composition_text: offers("composition_text"),
      composition_text_pro: offers("composition_text_pro"),
    },
  };
}

function readProcessing(server: Values): MusicProcessingCapabilities {
  const isStemName = (name: unknown): name is string =>
    typeof name === "string" && name.length < STEM_NAME_LIMIT;
  return {
    lyricsTiming: server.lyricsTiming === true,
    editModes: knownAmong(asList(server.editModes), EDIT_MODES),
    wav: server.wav === true,
    uploadSeparation: server.uploadSeparation === true,
    separationModes: knownAmong(asList(server.separationModes), SEPARATION_MODES),
    stemNames: asList(server.stemNames).filter(isStemName).slice(0, MAX_STEMS),
  };
}

function readMimeTypes(...lists: unknown[]): string[] {
  const given = lists.find(Array.isArray) as unknown[] | undefined;
  return (given ?? DEFAULT_AI_MUSIC_COVER_LIMITS.acceptedMimeTypes).filter(Boolean).map(String);
}

function readLimits(server: Values): MusicCoverLimits {
  const defaults = DEFAULT_AI_MUSIC_COVER_LIMITS;
  const limit = (value: unknown, fallback: number) => Math.floor(positiveNumber(value)) || fallback;
  const atMost = (value: unknown, highest: number) => Math.min(limit(value, highest), highest);
  return {
    titleChars: limit(server.titleChars, defaults.titleChars),
    styleChars: limit(server.styleChars, defaults.styleChars),
    negativeTagsChars: atMost(server.negativeTagsChars, defaults.negativeTagsChars),
    lyricsChars: atMost(server.lyricsChars, defaults.lyricsChars),
    durationMinSeconds: limit(
      firstPresent(server.generatedDurationMinSeconds, server.durationMinSeconds),
      defaults.durationMinSeconds,
    ),
    durationMaxSeconds: limit(
      firstPresent(server.generatedDurationMaxSeconds, server.durationMaxSeconds),
      defaults.durationMaxSeconds,
    ),
  };
}

/** Returns the given values that are known, without duplicates and in the given order. */
function knownAmong<T extends string>(given: readonly unknown[], known: readonly T[]): T[] {
  return [...new Set(given)].filter((value): value is T => known.some((name) => name === value));
}
