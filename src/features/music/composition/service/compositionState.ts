import { createOwnedStore, type OwnedStore } from "../../../../frame/ownedStore";
import { errorText } from "../../../../lib/errors";
import type { Values } from "../../../../lib/values";
import { API } from "../../../../services/api";
import type { MusicCompositionAction } from "../../../../services/endpoints/aiMusic";
import type { OrderDescription } from "../../../../services/orderDescription";
import { isDone, replyData, replyText, type ReplyEnvelope } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import type { CompositionFormActions, CompositionFormValues } from "../compositionForm";
import type { MusicMode } from "../compositionRecipe";
import type { CompositionStyleItem } from "../library/styleItem";
import type { CompositionLibraryView } from "../library/styleLibrary";
import type { CompositionOrder, CompositionQuote } from "./understandingReplies";

/** The price of a style, with the inputs for which it is valid and what the agent sees of them. */
export interface PricedStyle extends CompositionQuote {
  signature: string;
  description: OrderDescription;
}

interface CompositionState {
  /** An action runs. Only one can run at a time, but loading the styles doesn't count. */
  busy: boolean;
  quote: PricedStyle | null;
  notice: string;
  error: string;
  /** The styles of the view `stylesKind`; null before the first load. */
  styles: CompositionStyleItem[] | null;
  stylesKind: CompositionLibraryView;
  stylesLoading: boolean;
  stylesError: string;
  /** Earlier orders; null until the user opens them. */
  briefs: CompositionOrder[] | null;
}

/** The present state of the studio. After waiting for a reply, an action must read it again. */
export interface CompositionInputs {
  values: CompositionFormValues;
  actions: CompositionFormActions;
  paymentMethod: "wallet" | "auto";
  qualityTier: MusicQualityTier;
  mode: MusicMode;
}

export interface CompositionStore extends OwnedStore<CompositionState> {
  scope: AccountScope;
  discoveryScope: string;
  /** The panel is still mounted, and the same account is signed in. */
  isHere: () => boolean;
  inputs: () => CompositionInputs;
  setInputs: (inputs: CompositionInputs) => void;
  /** Does nothing while another action runs. A failure is shown as `error`. */
  runAlone: <T>(task: () => Promise<T>) => Promise<T | undefined>;
}

export const UNCONFIRMED = "تعذّر تأكيد النتيجة الآن. يمكنك فحص الطلب أو بدء طلب جديد.";

export function createCompositionStore(
  scope: AccountScope,
  discoveryScope: string,
  first: CompositionInputs,
  styles: CompositionStyleItem[] | null,
): CompositionStore {
  const store = createOwnedStore<CompositionState>({
    busy: false,
    quote: null,
    notice: "",
    error: "",
    styles,
    stylesKind: "all",
    stylesLoading: false,
    stylesError: "",
    briefs: null,
  });
  const { snapshot, update } = store;
  const isHere = store.capture();
  let inputs = first;

  return {
    ...store,
    scope,
    discoveryScope,
    isHere,
    inputs: () => inputs,
    setInputs(next) {
      const hasChanged = signatureOf(next) !== signatureOf(inputs);
      const isRedescribed = next.values.direction !== inputs.values.direction;
      inputs = next;
      const { quote, error } = snapshot();
      if (hasChanged && (quote || error)) update({ quote: null, error: "" });
      // The notice was about the style of the previous description.
      if (isRedescribed) update({ notice: "" });
    },
    async runAlone(task) {
      if (snapshot().busy || !isHere()) return undefined;
      update({ busy: true, notice: "", error: "" });
      try {
        return await task();
      } catch (error) {
        if (isHere()) update({ error: errorText(error, UNCONFIRMED) });
        return undefined;
      } finally {
        update({ busy: false });
      }
    },
  };
}

/** A price is only valid while this text is unchanged. */
export function signatureOf({ values, paymentMethod, qualityTier }: CompositionInputs): string {
  const { method, direction, preferences } = values;
  return JSON.stringify([method, direction, preferences, paymentMethod, qualityTier]);
}

/** Returns the data of an accepted reply. Throws with the text of a refusal. */
function acceptedData(reply: ReplyEnvelope): Values {
  if (!isDone(reply)) throw refusalOf(reply);
  return replyData(reply);
}

export const refusalOf = (reply: ReplyEnvelope) => new Error(replyText(reply, "تعذّر تنفيذ هذا الإجراء."));

export const ask = async (
  action: Exclude<MusicCompositionAction, "create">,
  body?: object,
): Promise<Values> => acceptedData(await API.musicComposition(action, body));
