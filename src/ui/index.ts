/** The UI kit. Components get their colours from `makeStyles` and `useSVTheme`. */
export { DarkMode, makeStyles, useDarkMode, useSVTheme } from "./darkMode";
export { useDrawnPress } from "./drawnPress";
export { nameText, row, rtlText } from "./rtl";
export { SearchBox } from "./SearchBox";
export { SVAiStudioHeader } from "./SVAiStudioHeader";
export { SVAiStudioHero } from "./SVAiStudioHero";
export { SVBadge } from "./SVBadge";
export { SVButton, type SVButtonProps } from "./SVButton";
export { type SVChoice, SVChoiceChips, type SVChoiceChipsProps } from "./SVChoiceChips";
export { SVCopyValue } from "./SVCopyValue";
export { SVEmptyState } from "./SVEmptyState";
export { SVExternalLinkValue } from "./SVExternalLinkValue";
export { SVFeatureHero } from "./SVFeatureHero";
export { SVIcon, type SVIconName } from "./SVIcon";
export { SVIconButton } from "./SVIconButton";
export { SVKeyboardForm } from "./SVKeyboardForm";
export { SVLabelledValue } from "./SVLabelledValue";
export { SVListRow } from "./SVListRow";
export { SVLiveRegion } from "./SVLiveRegion";
export { SVLoadMoreFooter } from "./SVLoadMoreFooter";
export { SVNavigationDock } from "./SVNavigationDock";
export { SVNotice, type SVNoticeProps, type SVNoticeTone } from "./SVNotice";
export { SVPage } from "./SVPage";
export { SVPressable } from "./SVPressable";
export { SVReadTogether } from "./SVReadTogether";
export { SVRefreshControl } from "./SVRefreshControl";
export { SVSafeModal } from "./SVSafeModal";
export { SVScrollRow } from "./SVScrollRow";
export { SVSheetGrip } from "./SVSheetGrip";
export { SVSheetHead } from "./SVSheetHead";
export { SVSpinner } from "./SVSpinner";
export { SVStoredImage } from "./SVStoredImage";
export { SVSurface } from "./SVSurface";
export { SVSwitchRow, type SVSwitchRowProps } from "./SVSwitchRow";
export { type SVTab, SVTabs } from "./SVTabs";
export { levelInRow, SVText } from "./SVText";
export { SVTextField } from "./SVTextField";
export { SVTextInput } from "./SVTextInput";
export { SVTopBar } from "./SVTopBar";
export {
  faded,
  getSVTheme,
  noFocusRing,
  ON_FILL,
  SHADOW,
  SV_COLOR,
  SV_ELEVATION,
  SV_MOTION,
  SV_RADIUS,
  SV_SIZE,
  SV_SPACE,
  SV_TYPE,
  type SVColorRole,
  type SVPalette,
  type SVTheme,
  themedStyles,
} from "./theme";
export { type SVTone, toneColors } from "./tones";
export { useFieldReveal } from "./useFieldReveal";
export { useScrollToEnd } from "./useScrollToEnd";
