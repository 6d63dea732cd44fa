import type { ViewProps } from "react-native";

/** For a layer that stays mounted while it is hidden. Then it takes no touches or keys, and screen readers skip it. */
export function layerProps(isShown: boolean): ViewProps {
  const forBrowsers = { inert: !isShown };
  return {
    ...forBrowsers,
    pointerEvents: isShown ? "auto" : "none",
    "aria-hidden": !isShown,
    importantForAccessibility: isShown ? "auto" : "no-hide-descendants",
  };
}
