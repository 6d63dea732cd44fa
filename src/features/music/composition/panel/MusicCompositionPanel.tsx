/*
 * Connects the form of a new song with the composition service and lays out the parts of the
 * panel. The form's values and actions come from the parent, useMusicComposition does the loading,
 * applying and saving, and usePanelView holds what is open, the tab and the query. The method in
 * the form decides between the preset browser and the description part. Children only report what
 * was pressed; the functions here turn that into service calls and view changes, and the busy
 * state goes back up to the parent.
 */
import { useEffect, useEffectEvent } from "react";
import { StyleSheet } from "react-native";
import type { AppNavigation } from "../../../../frame/navigation";
import type { AccountScope } from "../../../../services/session/accountScope";
import { SV_SPACE, SVButton, SVSurface, SVText } from "../../../../ui";
import type { MusicCoverCatalog } from "../../catalog/coverCatalog";
import type { CompositionFormActions, CompositionFormValues } from "../compositionForm";
import type { MusicMode } from "../compositionRecipe";
import type { CompositionStyleItem } from "../library/styleItem";
import { STYLE_READY } from "../service/understanding";
import type { CompositionOrder } from "../service/understandingReplies";
import { useMusicComposition } from "../service/useMusicComposition";
import { ActionMessage } from "./ActionMessage";
import { EarlierBriefs } from "./EarlierBriefs";
import { MusicCompositionResult } from "./MusicCompositionResult";
import { MusicCompositionSaveDialog } from "./MusicCompositionSaveDialog";
import { MusicCompositionSupport } from "./MusicCompositionSupport";
import { MusicCompositionUnderstanding } from "./MusicCompositionUnderstanding";
import { MusicPresetBrowser } from "./MusicPresetBrowser";
import { PanelHead, type HeadButton } from "./PanelHead";
import { SongPreferences } from "./SongPreferences";
import { usePanelView } from "./usePanelView";

interface MusicCompositionPanelProps {
  navigation: AppNavigation;
  values: CompositionFormValues;
  actions: CompositionFormActions;
  /** Null while it loads. */
  catalog: MusicCoverCatalog | null;
  /** The studio is busy. */
  disabled: boolean;
  scope: AccountScope;
  discoveryScope: string;
  paymentMethod: "wallet" | "auto";
  mode: MusicMode;
  onBusyChange: (isBusy: boolean) => void;
  onFieldFocus: () => void;
}

/** Selects the style of a new song: a template, one of the user's own styles, or a description. */
export function MusicCompositionPanel({
  navigation,
  values,
  actions,
  catalog,
  disabled,
  scope,
  discoveryScope,
  paymentMethod,
  mode,
  onBusyChange,
  onFieldFocus,
}: MusicCompositionPanelProps) {
  const [view, show] = usePanelView(scope, navigation);
  const { tab, query, arePreferencesOpen, areBriefsOpen, isSaving } = view;
  const composition = useMusicComposition({
    scope,
    discoveryScope,
    values,
    actions,
    paymentMethod,
    mode,
    catalog,
  });
  const { busy, selectedStyle, briefs } = composition;
  const { method, result } = values;
  const isManual = method === "manual";
  // A result of kind reviewed_golden isn't shown as the style of a description, nor is any result
  // while the manual method is selected.
  const describedStyle = !isManual && result?.kind !== "reviewed_golden" ? result : null;
  // True while the style waits to be applied and the description is still the one it was made
  // from.
  const isStyleReady = describedStyle !== null && !values.isResultApplied && !values.isRedescribed;
  // Covers both the parent's work and the panel's own. SongPreferences gets the two separately.
  const isDisabled = disabled || busy;

  // An effect event sees the current composition and tab without being a dependency. With
  // composition among the dependencies, each new object from the hook could start another load.
  const loadShown = useEffectEvent(() => void composition.loadStyles(tab));
  // The two scopes aren't read here, but a change of either must load the list again. Nothing is
  // loaded while the user describes a style.
  useEffect(() => {
    if (isManual) loadShown();
  }, [isManual, tab, scope, discoveryScope]);

  // Lets the parent pass a new function on each render without the effect below running again.
  const reportBusy = useEffectEvent(onBusyChange);
  useEffect(() => {
    reportBusy(busy);
    // Runs when busy changes and when the panel is removed, so the parent doesn't stay busy after
    // the panel has gone in the middle of an action.
    return () => reportBusy(false);
  }, [busy]);

  // Pressing the selected template again clears the composition, while an own style is simply
  // applied again. The second argument of apply is the template, or null for an own style.
  function chooseStyle(item: CompositionStyleItem, isSelected: boolean): void {
    const isTemplate = item.scope !== "local";
    if (isSelected && isTemplate) actions.resetComposition();
    else composition.apply(item.snapshot, isTemplate ? item : null);
  }

  function toggleBriefs(): void {
    // Loads on each opening, not on closing; areBriefsOpen is still the state before the press.
    if (!areBriefsOpen) void composition.loadBriefs();
    show({ areBriefsOpen: !areBriefsOpen });
  }

  // An order with a result is applied and the list closes. A pending one is checked again, and the
  // method changes to text first so that the description part, which shows the notice, is visible.
  // Any other order is only inspected. In the last two cases the list stays open.
  function openBrief(order: CompositionOrder): void {
    if (order.compiled) {
      composition.applyBrief(order);
      show({ areBriefsOpen: false });
    } else if (order.status === "pending") {
      actions.setCompositionField("method", "text");
      void composition.check(order.orderId);
    } else {
      composition.inspectBrief(order);
    }
  }

  // After a save, the user is taken to the own styles with an empty query, which could otherwise
  // hide the new one.
  function closeSaving(isSaved: boolean): void {
    show({ isSaving: false });
    if (!isSaved) return;
    actions.setCompositionField("method", "manual");
    show({ tab: "saved", query: "" });
    // Needed because the effect above doesn't run if this tab was already shown with the manual
    // method.
    void composition.loadStyles("saved");
  }

  // Also gives its onPress to the result card, so a described style can be saved although the
  // button itself is left out of the head then.
  const saveButton: HeadButton = {
    icon: "bookmark-outline",
    label: "حفظ النمط باسم",
    isOpen: isSaving,
    onPress: () => show({ isSaving: true }),
  };
  // The head offers saving only with the manual method and while the form has no styleId.
  const canSave = isManual && !values.styleId && composition.canSave;
  const buttons: HeadButton[] = [
    ...(canSave ? [saveButton] : []),
    {
      icon: "time-outline",
      label: "أوصاف التأليف السابقة",
      isOpen: areBriefsOpen,
      onPress: toggleBriefs,
    },
    {
      icon: "options-outline",
      label: "ضبط الصوت والإيقاع",
      isOpen: arePreferencesOpen,
      onPress: () => show({ arePreferencesOpen: !arePreferencesOpen }),
    },
  ];

  // The browser gets null until the loaded list belongs to the selected tab, so it never shows the
  // styles of another one. Describing stays off while the catalog is null, and the briefs appear
  // only once they have been loaded, even if their button was pressed before. The notice has one
  // place for each method: the description part or the ActionMessage near the end. The save dialog
  // is always rendered and opens through visible, whichever button was pressed.
  return (
    <SVSurface bordered style={styles.panel}>
      <PanelHead
        method={method}
        onMethod={(chosen) => actions.setCompositionField("method", chosen)}
        canDescribe={catalog?.composition.understanding.composition_text.enabled === true}
        disabled={isDisabled}
        buttons={buttons}
      />

      {isManual ? (
        <MusicPresetBrowser
          items={composition.stylesKind === tab ? composition.styles : null}
          isIncomplete={composition.stylesError !== ""}
          query={query}
          onQuery={(typed) => show({ query: typed })}
          tab={tab}
          onTab={(chosen) => show({ tab: chosen, query: "" })}
          onSelect={chooseStyle}
          onFavorite={(item) => void composition.toggleFavorite(item)}
          selected={selectedStyle}
          onReset={actions.resetComposition}
          onRefresh={tab === "all" ? () => void composition.loadStyles("all", { force: true }) : undefined}
          canReset={!values.isDefault}
          busy={isDisabled}
          loading={composition.stylesLoading}
          onFieldFocus={onFieldFocus}
        />
      ) : null}
      {isManual && composition.stylesError ? (
        <SVText type="label" color="textMuted" aria-live="polite">
          {composition.stylesError}
        </SVText>
      ) : null}
      {isManual && tab === "saved" && selectedStyle?.scope === "local" ? (
        <SVButton
          title="حذف المحفوظ"
          icon="trash-outline"
          variant="secondary"
          compact
          disabled={isDisabled}
          onPress={() => void composition.deleteStyle(selectedStyle)}
        />
      ) : null}

      {areBriefsOpen && briefs ? (
        <EarlierBriefs briefs={briefs} disabled={isDisabled} onOpen={openBrief} />
      ) : null}

      {isManual ? null : (
        <MusicCompositionUnderstanding
          direction={values.direction}
          onDirection={(direction) => actions.setCompositionField("direction", direction)}
          controller={{
            ...composition,
            pending: values.pending,
            // Also after the agent has left the panel, as he would pay for the same description again.
            notice: composition.notice || (isStyleReady ? STYLE_READY : ""),
          }}
          disabled={isDisabled}
          onFieldFocus={onFieldFocus}
        />
      )}

      {arePreferencesOpen ? (
        <SongPreferences
          values={values}
          onChange={(preferences) => actions.setCompositionField("preferences", preferences)}
          openSelect={view.openSelect}
          onToggle={(openSelect) => show({ openSelect })}
          onApply={() => void composition.applyPreferences()}
          disabled={disabled}
          busy={busy}
        />
      ) : null}

      <MusicCompositionSupport diagnostic={composition.diagnostic} />
      {describedStyle ? (
        <MusicCompositionResult
          result={describedStyle}
          isOfEarlier={values.isRedescribed}
          onApply={() => composition.apply(describedStyle)}
          onSave={saveButton.onPress}
          busy={isDisabled}
        />
      ) : null}
      {isManual ? <ActionMessage controller={composition} /> : null}
      <MusicCompositionSaveDialog
        visible={isSaving}
        onClose={closeSaving}
        onSave={composition.saveStyle}
        busy={busy}
        failure={composition.error}
      />
    </SVSurface>
  );
}

/**
 * Fixed values, so this needs no theme hook, unlike the styles of the neighbouring components.
 */
const styles = StyleSheet.create({ panel: { gap: SV_SPACE[3], padding: SV_SPACE[3] } });
