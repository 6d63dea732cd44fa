import { asRecord } from "../../../../lib/values";
import { text } from "../../../../lib/text";
import {
  compositionRecipe,
  compositionResultApplicable,
  type CompositionSettings,
  type CompositionSnapshot,
} from "../compositionRecipe";

/** A style with a name: one of the user's own, or a template of the server that the user has marked. */
export interface CompositionStyleItem {
  id: string;
  version: number;
  scope: "public" | "local";
  label: string;
  country: string;
  character: string;
  favorite: boolean;
  snapshot: CompositionSnapshot;
}

export const MAX_STYLE_NAME_LENGTH = 30;
const MAX_LABEL_LENGTH = { local: MAX_STYLE_NAME_LENGTH, public: 80 };
const MAX_DETAIL_LENGTH = 60;
const MAX_SUMMARY_LENGTH = 1600;
const MAX_SNAPSHOT_LENGTH = 16_000;

const SETTINGS: readonly (keyof CompositionSettings)[] = [
  "customMode",
  "instrumental",
  "model",
  "voiceGender",
  "variety",
  "audioWeight",
  "styleWeight",
  "weirdnessConstraint",
];

/** Returns a copy in the stored format. Throws with a message for the user if the style can't be stored. */
export function readStyleItem(value: unknown): CompositionStyleItem {
  const item = asRecord(value);
  const { id, version, snapshot } = item;
  const isNamed = typeof id === "string" && /^[\w-]{1,80}$/.test(id);
  const isVersioned = typeof version === "number" && Number.isSafeInteger(version) && version >= 1;
  if (!isNamed || !isVersioned || !compositionResultApplicable(snapshot)) {
    throw new Error("النمط غير صالح للحفظ.");
  }
  compositionRecipe(snapshot);
  const scope = item.scope === "public" ? "public" : "local";
  return {
    id,
    version,
    scope,
    label: (text(item.label) || "نمطي الموسيقي").slice(0, MAX_LABEL_LENGTH[scope]),
    country: detail(item.country),
    character: detail(item.character),
    favorite: item.favorite === true,
    snapshot: storedSnapshot(snapshot),
  };
}

const detail = (value: unknown) => String(value ?? "").slice(0, MAX_DETAIL_LENGTH);

function storedSnapshot(snapshot: CompositionSnapshot): CompositionSnapshot {
  const { version, compilerVersion, kind, style, negativeTags, brief, summaryAr } = snapshot;
  const settings = asRecord(snapshot.settings);
  const json = JSON.stringify({
    version,
    compilerVersion,
    kind: kind === "reviewed_golden" ? kind : undefined,
    style,
    negativeTags,
    settings: Object.fromEntries(SETTINGS.map((name) => [name, settings[name]])),
    brief: brief ?? undefined,
    summaryAr: String(summaryAr ?? "").slice(0, MAX_SUMMARY_LENGTH),
  });
  if (json.length > MAX_SNAPSHOT_LENGTH) throw new Error("النمط يتجاوز حجم الحفظ المسموح.");
  return JSON.parse(json) as CompositionSnapshot;
}

export const isSameStyle = (one: StyleName, other: StyleName): boolean =>
  one.id === other.id && one.version === other.version;

type StyleName = { id: string; version: number | null };

/** Returns the name under which the style is saved. Throws with a message that says what to enter instead. */
export function compositionStyleName(entered: unknown): string {
  const name = typeof entered === "string" ? entered.trim() : "";
  if (!name || name.length > MAX_LABEL_LENGTH.local || /[\u0000-\u001F\u007F<>]/.test(name)) {
    throw new Error("أدخل اسمًا للنمط من حرف إلى 30 حرفًا.");
  }
  return name;
}
