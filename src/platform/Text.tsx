/*
 * Renders native text whose direction is carried by a mark in the text itself, and turns
 * `aria-live` into Android's live region.
 */
import { Children } from "react";
import { Text as NativeText, type TextProps } from "react-native";
import { DIRECTION_MARKS, directionOf, markDirection } from "./textDirection";

/** Works round two gaps: Android ignores `writingDirection`, and React Native's text ignores `aria-live`. */
export function Text(props: TextProps) {
  // Text with the role "alert" counts as assertive unless the caller sets `aria-live`, so "off"
  // still silences it.
  const { children, role, "aria-live": live = role === "alert" ? "assertive" : undefined } = props;
  const direction = directionOf(props);
  return (
    <NativeText {...props} accessibilityLiveRegion={live === "off" ? "none" : live}>
      {direction === "rtl" || direction === "ltr" ? withDirection(children, direction) : children}
    </NativeText>
  );
}

function withDirection(children: TextProps["children"], direction: "rtl" | "ltr") {
  const parts = Children.toArray(children);
  const isPlain = parts.every((part) => typeof part !== "object");
  // Joining would turn an element into "[object Object]", so with elements among the parts the
  // mark goes in front as a child of its own.
  return isPlain ? markDirection(parts.join(""), direction) : [DIRECTION_MARKS[direction], ...parts];
}
