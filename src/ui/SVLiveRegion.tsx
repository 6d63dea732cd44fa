import { View, type ViewProps } from "react-native";

/** Screen readers read the content aloud when it appears or changes, wherever their focus is. */
export function SVLiveRegion(props: Omit<ViewProps, "aria-live" | "collapsable">) {
  // React Native creates no Android view, and so no live region, for a view that only contains others.
  // eslint-disable-next-line no-restricted-syntax
  return <View {...props} aria-live="polite" collapsable={false} />;
}
