import { View, type ViewProps } from "react-native";

/** For a label with its value and the like. Screen readers read the content as one item, in the order of the code. */
export function SVReadTogether(props: Omit<ViewProps, "role">) {
  // Android's screen reader starts at the left, but our rows start at the right: it would read the value before the
  // label. It reads views with a role, even "none", in the order of the code.
  return <View {...props} role="none" screenReaderFocusable />;
}
