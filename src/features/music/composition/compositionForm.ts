import type { AccountScope } from "../../../services/session/accountScope";
import type { CompositionSnapshot } from "./compositionRecipe";
import type { CompositionStyleItem } from "./library/styleItem";
import type { CompositionDiagnostic } from "./service/understandingReplies";

/** How the style of a song comes about: chosen and written, or out of a description in the person's own words. */
export type CompositionMethod = "manual" | "text";

/** The voice and rhythm that a style is to have; a wish that is absent has not been chosen. */
export type CompositionPreferences = Partial<
  Record<"lead" | "backing" | "energy" | "rhythm" | "vocalPace", string>
>;

/** The style that the form was filled from. */
export interface CompositionOrigin extends Pick<CompositionStyleItem, "id" | "version" | "label"> {
  kind: string;
}

/** What the studio's form holds for a composition, beside the fields that a cover has too. */
export interface CompositionFormValues {
  method: CompositionMethod;
  /** The description, as typed. */
  direction: string;
  /** The last order was made of another description, and so is `result`. */
  isRedescribed: boolean;
  preferences: CompositionPreferences;
  /** The last style that the server made of a description, or that was applied. */
  result: CompositionSnapshot | null;
  /** The order `orderId` for a described style waits for its outcome. */
  pending: boolean;
  orderId: string;
  diagnostic: (CompositionDiagnostic & { scope: AccountScope }) | null;
  /** The template that is applied unchanged; empty without one. */
  styleId: string;
  styleVersion: number | null;
  origin: CompositionOrigin | null;
  /** Changed since it was filled from its origin. */
  customized: boolean;
  /** The style as the form has it now. */
  currentSnapshot: CompositionSnapshot;
  isDefault: boolean;
}

type ChangeableField =
  | "preferences"
  | "method"
  | "direction"
  | "isRedescribed"
  | "result"
  | "pending"
  | "orderId"
  | "diagnostic"
  | "styleId"
  | "styleVersion";

export interface CompositionFormActions {
  setCompositionField: <Field extends ChangeableField>(
    field: Field,
    value: CompositionFormValues[Field],
  ) => void;
  resetComposition: () => void;
  /** Fails with the text for the person, and changes nothing, when the style cannot be used. */
  applyComposition: (
    snapshot: CompositionSnapshot,
    item?: CompositionStyleItem | null,
    origin?: CompositionOrigin | null,
    options?: ApplyOptions,
  ) => void;
}

export interface ApplyOptions {
  /** The form keeps its own engine, variety and weights. */
  preserveRecipe?: boolean;
}
