import type { ReactNode } from "react";
import {
  Pressable,
  type GestureResponderEvent,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from "react-native";
import { noteUserAction } from "./attention";
import { useDrawnPress } from "./drawnPress";
import { useJustShown, useNewOutcomeAbove, type MustHaveSeen } from "./justShown";
import { useUnderFinger } from "./secondPress";
import { faded, SV_MOTION } from "./theme";
import { useEased } from "./useEased";

export interface SVPressableProps extends Omit<PressableProps, "children" | "style"> {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** What the user must have seen before a press counts, if the control pays, cancels, deletes or closes an outcome. */
  mustHaveSeen?: MustHaveSeen;
  /** The press records the typed text, so text that was entered after it cancels it. Implied by `mustHaveSeen`. */
  isCancelledByText?: boolean;
  /** A row of a list in which new outcomes appear at the top. It ignores presses for 1.5 s after one has appeared. */
  belowOutcomes?: boolean;
}

/**
 * The touch behaviour of every control. It dims while it is pressed, and is faint while it takes no presses yet. Its
 * role is "button" unless another one is given.
 */
export function SVPressable({
  style,
  onPress,
  mustHaveSeen,
  isCancelledByText = mustHaveSeen !== undefined,
  belowOutcomes = false,
  disabled,
  ...props
}: SVPressableProps) {
  const isUnseen = useJustShown(mustHaveSeen);
  const isOutcomeAbove = useNewOutcomeAbove(belowOutcomes);
  const { control, isUnderFinger, takes } = useUnderFinger();
  const takesNone = isUnseen || isOutcomeAbove || isUnderFinger;
  const opacity = useEased(takesNone && !props["aria-busy"] ? faded.opacity : 1);
  const { press } = useDrawnPress((event: GestureResponderEvent) => {
    if (disabled || takesNone) return;
    noteUserAction();
    onPress?.(event);
  }, isCancelledByText);
  return (
    <Pressable
      role="button"
      {...props}
      ref={control}
      disabled={disabled || takesNone}
      onPress={
        onPress &&
        // On a phone, lifting the finger counts as a press even if the control was disabled under it.
        ((event) => {
          if (!takesNone && takes(event)) press(event);
        })
      }
      style={({ pressed }) => [{ opacity: pressed ? SV_MOTION.pressOpacity : opacity }, style]}
    />
  );
}
