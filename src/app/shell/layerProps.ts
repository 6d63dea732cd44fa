import type { ViewProps } from "react-native";

/** For a layer that stays alive unseen: it takes no touches, no keyboard, and is silent to screen readers. */
export function layerProps(isShown: boolean): ViewProps {
  const forBrowsers = { inert: !isShown };
  return {
    ...forBrowsers,
    pointerEvents: isShown ? "auto" : "none",
    "aria-hidden": !isShown,
    importantForAccessibility: isShown ? "auto" : "no-hide-descendants",
  };
}
