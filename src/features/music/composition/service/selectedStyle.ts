import { oncePerObject } from "../../../../lib/oncePerObject";
import type { CompositionFormValues } from "../compositionForm";
import { compositionRecipe, type CompositionSnapshot } from "../compositionRecipe";
import type { CompositionStyleItem } from "../library/styleItem";

/** One of the user's own styles, or the applied template, of which the form only has the id. */
export type SelectedStyle = CompositionStyleItem | { id: string; version: number | null; scope?: undefined };

/** The listed style that is in the form now, or null. */
export function selectedStyleOf(
  { styleId, styleVersion, currentSnapshot }: CompositionFormValues,
  styles: readonly CompositionStyleItem[],
): SelectedStyle | null {
  if (styleId) return { id: styleId, version: styleVersion };
  const content = contentOf(currentSnapshot);
  const isOwn = ({ scope, snapshot }: CompositionStyleItem) =>
    scope === "local" && contentOf(snapshot) === content;
  return (content && styles.find(isOwn)) || null;
}

/** Equal for styles that give the same song; empty for one that can't be used. */
const contentOf = oncePerObject((snapshot: CompositionSnapshot): string => {
  try {
    return JSON.stringify([snapshot.style, snapshot.negativeTags, compositionRecipe(snapshot)]);
  } catch {
    return "";
  }
});
