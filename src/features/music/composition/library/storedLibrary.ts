import { serialByKey } from "../../../../lib/serialQueue";
import { asRecord, parseJson } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import { isPersistentAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { readStyleItem, type CompositionStyleItem } from "./styleItem";

/** An account's own styles. They are only stored on the phone; the server only has the templates. */
export interface CompositionLibrary {
  version: 2;
  items: CompositionStyleItem[];
  /** All styles that the server used to store for the account have been copied. */
  legacyImported?: boolean;
  /** The names of the copied ones, as long as there isn't room for all. */
  legacyTaken?: string[];
  /** The server has deleted its copies. */
  legacyRetired?: boolean;
  /** Fields of other app versions are kept. */
  [field: string]: unknown;
}

const MAX_ITEMS = 100;
const MAX_PER_SCOPE = 50;
/** Characters. */
const MAX_LIBRARY_LENGTH = 500_000;

const UNREADABLE = "تعذّر قراءة أنماطك المحفوظة.";
const NOT_SAVED =
  "تعذّر حفظ أنماطك على الهاتف، وبقيت كما كانت. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها ثم أعد المحاولة.";

/** Throws if a single style can't be read: skipping it would delete it at the next write. */
export async function readCompositionLibrary(scope: AccountScope): Promise<CompositionLibrary> {
  const json = await storage.getItem(keyOf(scope));
  if (!json) return { version: 2, items: [] };
  if (json.length > MAX_LIBRARY_LENGTH) throw new Error(UNREADABLE);
  const stored = parseJson(json);
  if (stored === null) throw new Error(`${UNREADABLE} لم تُحذف بياناتك.`);

  const { version, items, ...others } = asRecord(stored);
  const isKnown = version === 1 || version === 2;
  if (!isKnown || !Array.isArray(items) || items.length > MAX_ITEMS) throw new Error(UNREADABLE);
  const read = version === 1 ? readOldStyle : readStyleItem;
  return { ...others, version: 2, items: items.map((item) => read(item)) };
}

/** Reads a style of the server or of version 1 of this library, where only templates could be favourites. */
export function readOldStyle(value: unknown): CompositionStyleItem {
  const item = readStyleItem(value);
  return { ...item, favorite: item.favorite && item.scope === "public" };
}

/** Reads, changes and writes in one step. If that fails, the stored library is unchanged. */
export async function changeLibrary(
  scope: AccountScope,
  edit: (library: CompositionLibrary) => CompositionLibrary,
): Promise<CompositionLibrary> {
  const key = keyOf(scope);
  return serialByKey(key, async () => {
    const before = await readCompositionLibrary(scope);
    const after = edit(before);
    const problem = growthProblem(before, after);
    if (problem) throw new Error(problem);
    await storage.setItem(key, JSON.stringify(after)).catch(() => {
      throw new Error(NOT_SAVED);
    });
    return after;
  });
}

/** Why the library may not grow like this, or an empty text. A library that got smaller is always allowed. */
export function growthProblem({ items: before }: CompositionLibrary, after: CompositionLibrary): string {
  const hasTooMany = (["local", "public"] as const).some((kind) => {
    const count = (items: CompositionStyleItem[]) => items.filter(({ scope }) => scope === kind).length;
    return count(after.items) > Math.max(MAX_PER_SCOPE, count(before));
  });
  if (hasTooMany || after.items.length > MAX_ITEMS) {
    return "وصلت إلى حد الأنماط المحفوظة. احذف نمطًا قبل إضافة غيره.";
  }
  const isTooLarge = JSON.stringify(after).length > MAX_LIBRARY_LENGTH;
  return isTooLarge ? "امتلأت مساحة الأنماط المحفوظة. احذف نمطًا قبل إضافة غيره." : "";
}

function keyOf(scope: AccountScope): string {
  if (!isPersistentAccountScope(scope)) throw new Error("سجل الدخول لحفظ أنماطك على الجهاز.");
  return `@sarvo_music_composition_library_v1:${scope}`;
}
