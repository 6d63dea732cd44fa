import { oncePerObject } from "../../../../lib/oncePerObject";
import type { CompositionFormValues } from "../compositionForm";
import { compositionRecipe, type CompositionSnapshot } from "../compositionRecipe";
import type { CompositionStyleItem } from "../library/styleItem";

/** A style of the person's own, or the applied template, which only the form names. */
export type SelectedStyle = CompositionStyleItem | { id: string; version: number | null; scope?: undefined };

/** The style that the form shows now, if it is one of those on the screen. */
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

/** Equal for styles that compose alike; empty for one that can't be used. */
const contentOf = oncePerObject((snapshot: CompositionSnapshot): string => {
  try {
    return JSON.stringify([snapshot.style, snapshot.negativeTags, compositionRecipe(snapshot)]);
  } catch {
    return "";
  }
});
