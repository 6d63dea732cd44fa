import type { ReactNode } from "react";
import {
  Pressable,
  type GestureResponderEvent,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from "react-native";
import { turnAttention } from "./attention";
import { SV_MOTION } from "./theme";

export interface SVPressableProps extends Omit<PressableProps, "children" | "style"> {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The touch behaviour of every control: it dims while held and is a button unless another role is given. */
export function SVPressable({ style, onPress, ...props }: SVPressableProps) {
  const press = (event: GestureResponderEvent) => {
    turnAttention();
    onPress?.(event);
  };
  return (
    <Pressable
      role="button"
      {...props}
      onPress={onPress && press}
      style={({ pressed }) => [pressed && { opacity: SV_MOTION.pressOpacity }, style]}
    />
  );
}
