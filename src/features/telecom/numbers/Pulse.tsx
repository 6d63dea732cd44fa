/*
 * Drives three marks from a single looping value that runs from 0 to 1. Each mark derives its
 * opacity and scale from its own third of the cycle, so the marks can't drift apart.
 */
import { useEffect, useState } from "react";
import { Animated, Easing, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { hasNativeMotion } from "../../../platform/motion";

interface PulseProps {
  cycleMs: number;
  markStyle: StyleProp<ViewStyle>;
  /** Whether a mark grows only in height, or in both directions. */
  grows: "scaleY" | "scale";
  /** The scale of a mark that isn't growing. */
  restingScale: number;
  style?: StyleProp<ViewStyle>;
}

const MARKS = [0, 1, 2];

/** Three marks that brighten and grow in turn while something is loading. */
export function Pulse({ cycleMs, markStyle, grows, restingScale, style }: PulseProps) {
  // Created once and kept in state, so a new render doesn't restart the animation.
  const [phase] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const cycle = Animated.timing(phase, {
      toValue: 1,
      duration: cycleMs,
      easing: Easing.linear,
      useNativeDriver: hasNativeMotion,
    });
    const loop = Animated.loop(cycle);
    loop.start();
    // Stops the loop on unmounting, and before a new one starts when cycleMs changes.
    return () => loop.stop();
  }, [phase, cycleMs]);

  const inTurn = (mark: number, resting: number) => {
    const start = mark / MARKS.length;
    const end = (mark + 1) / MARKS.length;
    // Mark 1 rests until 1/3, peaks at 1/2 and rests again from 2/3. Both ends of the cycle are at
    // the resting value, so the loop restarts without a jump.
    return phase.interpolate({
      inputRange: [0, start, (start + end) / 2, end, 1],
      outputRange: [resting, resting, 1, resting, resting],
    });
  };
  return (
    <View aria-hidden style={[styles.marks, style]}>
      {MARKS.map((mark) => {
        const size = inTurn(mark, restingScale);
        const transform = grows === "scale" ? [{ scale: size }] : [{ scaleY: size }];
        return <Animated.View key={mark} style={[markStyle, { opacity: inTurn(mark, 0.4), transform }]} />;
      })}
    </View>
  );
}

const styles = StyleSheet.create({ marks: { flexDirection: "row", alignItems: "center", gap: 3 } });
