import { StyleSheet, type TextProps } from "react-native";

/** Invisible letters that give a paragraph its direction on Android, which goes by the first letter alone. */
export const DIRECTION_MARKS = { rtl: "\u200F", ltr: "\u200E" } as const;

/** Marks the lines that would come out in the other direction; the others stay clean, also when they are copied. */
export function markDirection(text: string, direction: "rtl" | "ltr"): string {
  return direction === "rtl"
    ? text.replace(/^(?=.)(?![\u0621-\u064A])/gm, DIRECTION_MARKS.rtl)
    : text.replace(/^(?=.*[\u0590-\u08FF])/gm, DIRECTION_MARKS.ltr);
}

/** What the style asks for. By its first word alone, an Arabic name that begins with a Latin one would be turned round. */
export function directionOf({ style, children }: TextProps) {
  const direction = StyleSheet.flatten(style)?.writingDirection;
  return direction === "auto" && /[\u0621-\u064A]/.test(String(children)) ? "rtl" : direction;
}
