import { Children } from "react";
import { StyleSheet, Text as NativeText, type TextProps } from "react-native";
import { DIRECTION_MARKS, markDirection } from "./textDirection";

/** React Native's text, whose `writingDirection` Android ignores. */
export function Text({ children, ...props }: TextProps) {
  const direction = StyleSheet.flatten(props.style)?.writingDirection;
  return (
    <NativeText {...props}>
      {direction === "rtl" || direction === "ltr" ? withDirection(children, direction) : children}
    </NativeText>
  );
}

function withDirection(children: TextProps["children"], direction: "rtl" | "ltr") {
  const parts = Children.toArray(children);
  const isPlain = parts.every((part) => typeof part !== "object");
  return isPlain ? markDirection(parts.join(""), direction) : [DIRECTION_MARKS[direction], ...parts];
}
