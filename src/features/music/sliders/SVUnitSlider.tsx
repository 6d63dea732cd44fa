/*
 * Draws a labelled horizontal slider for a fraction from 0 to 1 and connects it to touch and to
 * screen-reader actions. The value itself belongs to the caller. useUnitGesture only holds a draft
 * while a finger is down, the component draws that draft in place of the value, and the final
 * fraction leaves through onChange. A default screen-reader step goes through the same commit as a
 * lifted finger, so both get the same rounding and the same check for a disabled slider.
 */
import { View, type AccessibilityActionEvent, type AccessibilityActionInfo } from "react-native";
import { faded, SVPressable, SVText, useDarkMode } from "../../../ui";
import { getAiMusicCoverSvStyles } from "./sliderStyles";
import { percentOf, stepCount, unitValue } from "./unitSteps";
import { useUnitGesture } from "./useUnitGesture";

interface SVUnitSliderProps {
  label: string;
  hint?: string;
  /** From 0 to 1. */
  value: number;
  onChange: (value: number) => void;
  /** When this changes, a running gesture is dropped, because its value was meant for something else. */
  interactionKey?: unknown;
  /**
   * Called at the start of a gesture, not for each move, and also before a screen-reader action
   * takes effect.
   */
  onInteractionStart?: () => void;
  disabled?: boolean;
  /** The number of steps from 0 to 1. */
  precision?: number;
  /** The value's text at rest, and while it is being moved. Default: the percentage. */
  displayValue?: string;
  /**
   * Only used for a draft. At rest the text is displayValue, or else the percentage.
   */
  formatValue?: (value: number) => string;
  minimumLabel?: string;
  maximumLabel?: string;
  accessibilityLabel?: string;
  /**
   * Only used at rest, because it describes the given value. During a gesture the draft is
   * announced on a scale of 0 to 100.
   */
  accessibilityValue?: { min: number; max: number; now: number; text: string };
  accessibilityActions?: readonly AccessibilityActionInfo[];
  /** Replaces the default action, which moves the value by one step. */
  onAccessibilityAction?: (event: AccessibilityActionEvent) => void;
}

const STEPS = [{ name: "increment" }, { name: "decrement" }];
const percentText = (value: number) => `${percentOf(value)}%`;

/** Sets a value from 0 to 1. `onChange` is called when the finger is lifted. */
export function SVUnitSlider({
  label,
  hint,
  value: given,
  onChange,
  interactionKey,
  onInteractionStart,
  disabled = false,
  precision,
  displayValue,
  formatValue = percentText,
  minimumLabel = "0%",
  maximumLabel = "100%",
  accessibilityLabel = label,
  accessibilityValue,
  accessibilityActions = STEPS,
  onAccessibilityAction,
}: SVUnitSliderProps) {
  const styles = getAiMusicCoverSvStyles(useDarkMode());
  // Without this, a NaN would differ from itself on every render, and useUnitGesture would drop
  // each gesture as if the value had changed.
  const value = unitValue(given);
  const { drag, tap, draft, commit, cancel } = useUnitGesture({
    value,
    precision,
    interactionKey,
    disabled,
    onInteractionStart,
    onChange,
  });
  // A draft of 0 is a real position, so only null may fall back to the value.
  const shown = draft ?? value;
  const valueText = draft === null ? (displayValue ?? percentText(value)) : formatValue(draft);
  const spoken =
    draft === null && accessibilityValue
      ? accessibilityValue
      : { min: 0, max: 100, now: percentOf(shown), text: valueText };
  // Not rounded to whole percents, so that 505 of 1000 steps is drawn at 50.5%.
  const place = `${shown * 100}%` as const;

  function step(event: AccessibilityActionEvent): void {
    const { actionName } = event.nativeEvent;
    if (disabled || (actionName !== "increment" && actionName !== "decrement")) return;
    if (onAccessibilityAction) {
      // This path doesn't go through commit, which would end a running gesture, so the draft has
      // to be dropped here before the caller changes the value.
      cancel();
      onInteractionStart?.();
      onAccessibilityAction(event);
    } else {
      // With the default 100 steps, 0.5 becomes 0.51. At the upper end 1 becomes 1.01, which
      // commit limits to 1 again.
      commit(value + (actionName === "increment" ? 1 : -1) / stepCount(precision));
    }
  }

  return (
    <View style={[styles.sliderBlock, disabled && faded]}>
      <View style={styles.sliderHeader}>
        <View style={styles.sliderCopy}>
          <SVText style={styles.sliderLabel}>{label}</SVText>
          {hint ? (
            <SVText type="label" style={styles.sliderHint}>
              {hint}
            </SVText>
          ) : null}
        </View>
        <SVText align="left" style={styles.sliderValue}>
          {valueText}
        </SVText>
      </View>
      <View
        {...drag}
        accessible
        role="slider"
        aria-label={accessibilityLabel}
        aria-valuemin={spoken.min}
        aria-valuemax={spoken.max}
        aria-valuenow={spoken.now}
        aria-valuetext={spoken.text}
        aria-disabled={disabled}
        accessibilityActions={accessibilityActions}
        onAccessibilityAction={step}
      >
        <SVPressable {...tap} role="none" focusable={false} style={styles.sliderTouch}>
          <View style={styles.sliderTrack}>
            <View style={[styles.sliderFill, { width: place }]} />
          </View>
          <View style={[styles.sliderThumb, { left: place }]} />
        </SVPressable>
      </View>
      <View style={styles.sliderScale}>
        {[minimumLabel, maximumLabel].map((end) => (
          <SVText key={end} type="label" ltr style={styles.sliderScaleText}>
            {end}
          </SVText>
        ))}
      </View>
    </View>
  );
}
