import { View, type ViewProps } from "react-native";

/** A label with its value, or the like: screen readers read it in one go, in the order in which it is written here. */
export function SVReadTogether(props: Omit<ViewProps, "role">) {
  // Rows begin at the right and Android's reader at the left, so that it read the value first. What has a role, be it
  // "none", is read as written.
  return <View {...props} role="none" screenReaderFocusable />;
}
