import Ionicons from "@expo/vector-icons/Ionicons";
import type { ComponentProps } from "react";

export type SVIconName = ComponentProps<typeof Ionicons>["name"];

interface SVIconProps {
  name: SVIconName;
  size: number;
  color: string;
}

/** An icon is decoration: what it means is said by the text or the label of its control. */
export function SVIcon({ name, size, color }: SVIconProps) {
  return <Ionicons name={name} size={size} color={color} aria-hidden />;
}
