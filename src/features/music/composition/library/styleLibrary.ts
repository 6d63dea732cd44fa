/*
 * Changes the stored style library and selects what a list shows of it. Each change goes through
 * changeLibrary as a function from the current library to a new one, which spreads the old library
 * so that its other fields are kept. Styles are matched by id and version, except on saving, where
 * equal content counts.
 */
import type { AccountScope } from "../../../../services/session/accountScope";
import type { CompositionSnapshot } from "../compositionRecipe";
import { changeLibrary, type CompositionLibrary } from "./storedLibrary";
import { compositionStyleName, isSameStyle, readStyleItem, type CompositionStyleItem } from "./styleItem";

/** "all": the server's templates. "favorites": marked templates and own styles. "saved": the user's own styles. */
export type CompositionLibraryView = "all" | "favorites" | "saved";

/** If the same style is already saved under another name, it is only renamed. */
export async function saveCompositionStyle(
  scope: AccountScope,
  { snapshot, label }: { snapshot: CompositionSnapshot; label: string },
): Promise<CompositionLibrary> {
  const name = compositionStyleName(label);
  // Used only if the content is new. It has only letters, digits and underscores, as readStyleItem
  // requires.
  const id = `local_${Date.now().toString(36)}_${Math.random().toString(36).slice(2)}`;
  return changeLibrary(scope, (library) => {
    const saved = readStyleItem({ id, version: 1, scope: "local", label: name, snapshot });
    // Comparing text works because storedSnapshot writes the fields in a fixed order.
    const content = JSON.stringify(saved.snapshot);
    const known = library.items.find(
      (item) => item.scope === "local" && JSON.stringify(item.snapshot) === content,
    );
    const items = known
      ? library.items.map((item) => (item === known ? { ...item, label: name } : item))
      : [...library.items, saved];
    return { ...library, items };
  });
}

/** Marks or unmarks a style. Only marked templates of the server are stored. */
export function favoriteCompositionStyle(
  scope: AccountScope,
  shown: CompositionStyleItem,
): Promise<CompositionLibrary> {
  return changeLibrary(scope, (library) => {
    const item = readStyleItem(shown);
    // The shown style replaces the stored one at the end of the list, and its own favorite value
    // decides the new mark.
    const others = library.items.filter((other) => !isSameStyle(other, item));
    const isKept = item.scope === "local" || !item.favorite;
    return { ...library, items: isKept ? [...others, { ...item, favorite: !item.favorite }] : others };
  });
}

export function removeCompositionStyle(
  scope: AccountScope,
  removed: Pick<CompositionStyleItem, "id" | "version">,
): Promise<CompositionLibrary> {
  return changeLibrary(scope, (library) => ({
    ...library,
    items: library.items.filter((item) => !isSameStyle(item, removed)),
  }));
}

export function compositionLibraryView(
  { items }: CompositionLibrary,
  templates: readonly CompositionStyleItem[],
  view: CompositionLibraryView,
): CompositionStyleItem[] {
  if (view === "saved") return items.filter(({ scope }) => scope === "local");
  const favorites = items.filter(({ favorite }) => favorite);
  if (view === "favorites") return favorites;
  // Own styles are left out, so one with the same id and version can't mark a template.
  const marked = favorites.filter(({ scope }) => scope === "public");
  return templates.map((template) => ({
    ...template,
    favorite: marked.some((item) => isSameStyle(item, template)),
  }));
}
