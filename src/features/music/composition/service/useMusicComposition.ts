/*
 * Binds the composition panel's store to React and shapes its state for the panel. Each render
 * merges the caller's inputs with the quality tier held here, and an effect then hands them to the
 * store, so its actions work with the values of the last committed render. The returned object
 * mixes three sources: the store's state, values derived on each render from the form and
 * catalogue, and the store's own actions passed on unchanged.
 */
import { useEffect, useState } from "react";
import { useOwnedStore } from "../../../../frame/ownedStore";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { MusicCoverCatalog } from "../../catalog/coverCatalog";
import type {
  MusicQualityCapabilities,
  MusicQualityTier,
} from "../../../ai/shared/controls/MusicQualityChoice";
import type { CompositionInputs } from "./compositionState";
import { createMusicComposition } from "./musicComposition";
import { selectedStyleOf } from "./selectedStyle";
import { savableStyle } from "./styleLists";

/**
 * The tier is left out because the hook keeps it in its own state and adds it to the inputs
 * itself.
 */
interface MusicCompositionInputs extends Omit<CompositionInputs, "qualityTier"> {
  scope: AccountScope;
  /** The account and its region. */
  discoveryScope?: string;
  catalog: MusicCoverCatalog | null;
}

export type CompositionController = ReturnType<typeof useMusicComposition>;

/** The styles, described styles and earlier orders of the composition panel. */
export function useMusicComposition({
  scope,
  discoveryScope = scope,
  catalog,
  ...studio
}: MusicCompositionInputs) {
  const [qualityTier, setQualityTier] = useState<MusicQualityTier>("economy");
  const inputs = { ...studio, qualityTier };
  // The key joins both scopes, so a change of region under the same account gives a different key
  // too.
  const [state, composition] = useOwnedStore(`${scope} ${discoveryScope}`, () =>
    createMusicComposition(scope, discoveryScope, inputs),
  );
  // There is no dependency list on purpose: `inputs` is a new object on each render, so the effect
  // runs after every one. With a list that missed a field, the store's actions would go on using
  // old form values.
  useEffect(() => composition.setInputs(inputs));

  const { values } = studio;
  const { diagnostic } = values;
  // The form can still hold the diagnostic of another order or account. It is shown only if both
  // its scope and its order id match the present ones.
  const isOfOrder = diagnostic?.scope === scope && diagnostic.orderId === values.orderId;
  const understanding = catalog?.composition.understanding;
  const qualityCapabilities: MusicQualityCapabilities = understanding
    ? { economy: understanding.composition_text, professional: understanding.composition_text_pro }
    : {};
  return {
    busy: state.busy,
    quote: state.quote,
    notice: state.error || state.notice,
    error: state.error,
    styles: state.styles,
    stylesKind: state.stylesKind,
    stylesLoading: state.stylesLoading,
    stylesError: state.stylesError,
    briefs: state.briefs,
    diagnostic: isOfOrder ? diagnostic : null,
    canSave: savableStyle(values) !== null,
    selectedStyle: selectedStyleOf(values, state.styles ?? []),
    qualityTier,
    setQualityTier,
    qualityCapabilities,
    loadStyles: composition.loadStyles,
    toggleFavorite: composition.toggleFavorite,
    deleteStyle: composition.deleteStyle,
    saveStyle: composition.saveStyle,
    apply: composition.apply,
    applyBrief: composition.applyBrief,
    applyPreferences: composition.applyPreferences,
    quoteUnderstanding: composition.quoteUnderstanding,
    confirmUnderstanding: composition.confirmUnderstanding,
    check: composition.check,
    loadBriefs: composition.loadBriefs,
    inspectBrief: composition.inspectBrief,
    stopWaiting: composition.stopWaiting,
  };
}
