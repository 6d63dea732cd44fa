import { firstText } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import type { CompositionFormValues } from "./compositionForm";

/** The voices behind the singer: as chosen, else as the style has them. */
export function backingOf({
  preferences,
  result,
}: Pick<CompositionFormValues, "preferences" | "result">): string {
  const { performance, brief } = asRecord(result);
  return firstText(preferences.backing, asRecord(performance).backing, asRecord(brief).backing, "auto");
}
