import { firstText } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import type { CompositionFormValues } from "./compositionForm";

/** The backing voices that the user has chosen, else those of the style. */
export function backingOf({
  preferences,
  result,
}: Pick<CompositionFormValues, "preferences" | "result">): string {
  const { performance, brief } = asRecord(result);
  return firstText(preferences.backing, asRecord(performance).backing, asRecord(brief).backing, "auto");
}
