import { useState } from "react";
import { useNavigationBackLayer, type AppNavigation } from "../../../../frame/navigation";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { CompositionLibraryView } from "../library/styleLibrary";

interface PanelView {
  /** Which styles are shown. */
  tab: CompositionLibraryView;
  query: string;
  arePreferencesOpen: boolean;
  /** The preference whose choices are open; empty for none. */
  openSelect: string;
  areBriefsOpen: boolean;
  /** The dialog that asks for a style's name. */
  isSaving: boolean;
}

const FIRST_VIEW: PanelView = {
  tab: "all",
  query: "",
  arePreferencesOpen: false,
  openSelect: "",
  areBriefsOpen: false,
  isSaving: false,
};

/** What is open in the panel. Each press of the back button closes one part. */
export function usePanelView(
  scope: AccountScope,
  navigation: AppNavigation,
): [view: PanelView, show: (change: Partial<PanelView>) => void] {
  const [view, setView] = useState(FIRST_VIEW);
  const show = (change: Partial<PanelView>) => setView((current) => ({ ...current, ...change }));

  // The next account starts without the search and the open parts of this one.
  const [owner, setOwner] = useState(scope);
  if (owner !== scope) {
    setOwner(scope);
    show({ query: "", areBriefsOpen: false, isSaving: false });
  }

  const { isSaving, openSelect, arePreferencesOpen, areBriefsOpen } = view;
  useNavigationBackLayer(
    navigation,
    () => {
      // The dialog handles the back button itself, and stays open while it is busy.
      if (isSaving) return true;
      if (openSelect) show({ openSelect: "" });
      else if (arePreferencesOpen) show({ arePreferencesOpen: false });
      else show({ areBriefsOpen: false });
      return true;
    },
    isSaving || openSelect !== "" || arePreferencesOpen || areBriefsOpen,
  );
  return [view, show];
}
