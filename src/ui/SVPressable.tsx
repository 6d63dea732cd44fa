import type { ReactNode } from "react";
import {
  Pressable,
  type GestureResponderEvent,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from "react-native";
import { turnAttention } from "./attention";
import { useJustShown } from "./justShown";
import { SV_MOTION } from "./theme";

export interface SVPressableProps extends Omit<PressableProps, "children" | "style"> {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /**
   * What a press answers, such as a price's id or an outcome's text; `true` for what comes and goes with the control.
   * Whatever pays, cancels, deletes or puts an outcome away names it: no press counts before it could be seen.
   */
  answers?: string | number | boolean | null;
}

/** The touch behaviour of every control: it dims while held and is a button unless another role is given. */
export function SVPressable({ style, onPress, answers, disabled, ...props }: SVPressableProps) {
  const isUnseen = useJustShown(answers);
  const press = (event: GestureResponderEvent) => {
    // A phone ends the press of a finger that lay on the control before it was disabled.
    if (isUnseen) return;
    turnAttention();
    onPress?.(event);
  };
  return (
    <Pressable
      role="button"
      {...props}
      disabled={disabled || isUnseen}
      onPress={onPress && press}
      style={({ pressed }) => [pressed && { opacity: SV_MOTION.pressOpacity }, style]}
    />
  );
}
