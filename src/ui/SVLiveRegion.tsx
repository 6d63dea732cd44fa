import { View, type ViewProps } from "react-native";

/** What is told in here is read aloud by screen readers as it comes or changes, wherever they are. */
export function SVLiveRegion(props: Omit<ViewProps, "aria-live" | "collapsable">) {
  // Android makes no view, and so no live region, for what only holds others.
  // eslint-disable-next-line no-restricted-syntax
  return <View {...props} aria-live="polite" collapsable={false} />;
}
