import { View, type ViewProps } from "react-native";

/** Screen readers read the content aloud when it appears or changes, wherever their focus is. */
export function SVLiveRegion(props: Omit<ViewProps, "aria-live" | "collapsable">) {
  // Unless `collapsable` is false, React Native may create no Android view, and so no live region, for a container.
  // eslint-disable-next-line no-restricted-syntax
  return <View {...props} aria-live="polite" collapsable={false} />;
}
