/*
 * Joins the store of one account with the style lists and the orders for described styles, and
 * returns them as one object. They all work on the same store, so they share its snapshot, its
 * current inputs and runAlone. Within this object a style reaches the form through apply, whether
 * it is passed in directly, comes from an earlier order or is compiled from the preferences.
 * Calling open starts the store and returns the function that closes it.
 */
import { errorText } from "../../../../lib/errors";
import { closeShownOrder } from "../../../../services/openOrders";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { ApplyOptions, CompositionOrigin } from "../compositionForm";
import { compositionResultApplicable, type CompositionSnapshot } from "../compositionRecipe";
import type { CompositionStyleItem } from "../library/styleItem";
import { ask, createCompositionStore, type CompositionInputs } from "./compositionState";
import { cachedTemplates, createStyleLists } from "./styleLists";
import { createUnderstanding } from "./understanding";
import type { CompositionOrder } from "./understandingReplies";

/** The styles of one account and how they get into the form, while the panel is mounted. */
export function createMusicComposition(
  scope: AccountScope,
  discoveryScope: string,
  first: CompositionInputs,
) {
  // Templates that are already cached go into the store at once, so a list can be there before
  // anything is loaded.
  const store = createCompositionStore(scope, discoveryScope, first, cachedTemplates(discoveryScope));
  const { update, inputs, runAlone, isHere } = store;

  const understanding = createUnderstanding(store);

  /** Puts a style into the form. One that can't be used leaves the form unchanged. */
  function apply(
    snapshot: CompositionSnapshot,
    item: CompositionStyleItem | null = null,
    origin: CompositionOrigin | null = null,
    options?: ApplyOptions,
  ): void {
    const { actions } = inputs();
    try {
      actions.applyComposition(snapshot, item, origin, options);
    } catch (error) {
      update({ error: errorText(error, "تعذّر اعتماد النمط.") });
      return;
    }
    // The form's own snapshot counts as the style from here on, and savableStyle then picks it
    // instead of the result. The quote belonged to the inputs before this change, so it is
    // dropped.
    actions.setCompositionField("method", "manual");
    update({ quote: null, notice: "", error: "" });
  }

  /** Puts the style of an earlier order into the form. */
  function applyBrief({ orderId, compiled }: CompositionOrder): void {
    if (!compiled) return;
    apply(compiled);
    void closeShownOrder(scope, orderId);
  }

  const applyPreferences = () =>
    runAlone(async () => {
      const { values, mode } = inputs();
      // This snapshot is kept as it was before the request, to be compared with the form
      // afterwards.
      const { preferences, result, currentSnapshot } = values;
      const options = {
        preferences,
        instrumental: mode === "instrumental",
        negativeTags: result?.negativeTags ?? "",
      };
      const { compiled } = await ask("compile", { brief: result?.brief ?? DEFAULT_BRIEF, options });
      if (!isHere()) return;
      if (!compositionResultApplicable(compiled)) throw new Error("تعذّر اعتماد النمط.");
      const now = inputs().values;
      // The user can edit the style while the server compiles. The comparison is by content, so a
      // new object with equal content passes, while an edited style is kept and the compiled one
      // is discarded.
      if (JSON.stringify(now.currentSnapshot) !== JSON.stringify(currentSnapshot)) {
        throw new Error("تغيّر النمط أثناء ضبطه، فبقي كما كتبته. أعد تطبيق الضبط إن أردت.");
      }
      apply(compiled, null, now.origin, { preserveRecipe: true });
    });

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      // Not awaited, so the caller gets the close function without waiting for the server.
      void understanding.checkPendingOrder();
      return close;
    },
    setInputs: store.setInputs,
    apply,
    applyBrief,
    applyPreferences,
    ...createStyleLists(store),
    ...understanding,
  };
}

/**
 * One object stands for every unknown field below, so it must not be changed in place.
 */
const UNKNOWN = { value: null, confidence: 0, source: "unknown" };

/** For a song without a description. */
const DEFAULT_BRIEF = {
  version: 1,
  country: UNKNOWN,
  tradition: UNKNOWN,
  dialect: UNKNOWN,
  rhythm: UNKNOWN,
  bpm: UNKNOWN,
  instruments: [],
  lead: "auto",
  backing: "none",
  energy: "moderate",
  vocalPace: "balanced",
  strength: "clear",
  production: "natural",
  summaryAr: "",
};
