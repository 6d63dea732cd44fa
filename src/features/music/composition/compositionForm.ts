import type { AccountScope } from "../../../services/session/accountScope";
import type { CompositionSnapshot } from "./compositionRecipe";
import type { CompositionStyleItem } from "./library/styleItem";
import type { CompositionDiagnostic } from "./service/understandingReplies";

/** "manual": the user selects or writes the style. "text": the server makes it from the user's description. */
export type CompositionMethod = "manual" | "text";

/** The wanted voice and rhythm of a style. Only what the user has chosen is present. */
export type CompositionPreferences = Partial<
  Record<"lead" | "backing" | "energy" | "rhythm" | "vocalPace", string>
>;

/** The style that the form was filled from. */
export interface CompositionOrigin extends Pick<CompositionStyleItem, "id" | "version" | "label"> {
  kind: string;
}

/** The fields of the studio's form that only a composition has. */
export interface CompositionFormValues {
  method: CompositionMethod;
  /** The description, as typed. */
  direction: string;
  /** The last order, and so `result`, is for another description than `direction`. */
  isRedescribed: boolean;
  preferences: CompositionPreferences;
  /** The last style that the server made of a description, or that was applied. */
  result: CompositionSnapshot | null;
  /** `result` is a style that was applied, maybe a template. Otherwise the server has made it of a description. */
  isResultApplied: boolean;
  /** The form waits for the outcome of `orderId`, the order of a described style. */
  pending: boolean;
  orderId: string;
  diagnostic: (CompositionDiagnostic & { scope: AccountScope }) | null;
  /** The template that is applied unchanged, or empty. */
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
  /** Throws with a message for the user, and changes nothing, if the style can't be used. */
  applyComposition: (
    snapshot: CompositionSnapshot,
    item?: CompositionStyleItem | null,
    origin?: CompositionOrigin | null,
    options?: ApplyOptions,
  ) => void;
}

export interface ApplyOptions {
  /** The form keeps its own model, variety and weights. */
  preserveRecipe?: boolean;
}
