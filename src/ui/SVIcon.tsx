import Ionicons from "@expo/vector-icons/Ionicons";
import type { ComponentProps } from "react";

export type SVIconName = ComponentProps<typeof Ionicons>["name"];

interface SVIconProps {
  name: SVIconName;
  size: number;
  color: string;
}

/** Screen readers skip icons: the text or the label of the control says what they mean. */
export function SVIcon({ name, size, color }: SVIconProps) {
  return <Ionicons name={name} size={size} color={color} aria-hidden />;
}
