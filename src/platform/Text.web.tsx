/*
 * Renders text with its direction as a style, placed after the caller's own.
 */
import { Text as NativeText, type TextProps } from "react-native";
import { directionOf } from "./textDirection";

export function Text(props: TextProps) {
  return <NativeText {...props} style={[props.style, { writingDirection: directionOf(props) }]} />;
}
