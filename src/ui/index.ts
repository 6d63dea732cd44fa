/**
 * What screens draw with. Every component, of the kit and of the features, takes the theme as `isDarkMode` and gets
 * its colours from `getSVTheme` or `themedStyles`.
 */
export {
  getSVTheme,
  SV_COLOR,
  SV_ELEVATION,
  SV_MOTION,
  SV_RADIUS,
  SV_SIZE,
  SV_SPACE,
  SV_TYPE,
} from "./theme";
export { SVAiStudioHeader } from "./SVAiStudioHeader";
export { SVAiStudioHero } from "./SVAiStudioHero";
export { SVButton } from "./SVButton";
export { SVCopyValue } from "./SVCopyValue";
export { SVExternalLinkValue } from "./SVExternalLinkValue";
export { SVFeatureHero } from "./SVFeatureHero";
export { SVKeyboardForm } from "./SVKeyboardForm";
export { SVListRow } from "./SVListRow";
export { SVLoadMoreFooter } from "./SVLoadMoreFooter";
export { SVNavigationDock } from "./SVNavigationDock";
export { SVPage } from "./SVPage";
export { SVSafeModal } from "./SVSafeModal";
export { SVSurface } from "./SVSurface";
export { SVTopBar } from "./SVTopBar";
