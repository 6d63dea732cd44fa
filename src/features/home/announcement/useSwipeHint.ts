import { useEffect, useState } from "react";
import { Animated } from "react-native";

const HALF_MS = 500;
const TIMES = 3;

/** Moves from 0 to 1 and back a few times, to show that there are more pages. 0 while it isn't active. */
export function useSwipeHint(isActive: boolean): Animated.Value {
  const [hint] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (!isActive) return undefined;
    const move = (toValue: number) =>
      Animated.timing(hint, { toValue, duration: HALF_MS, useNativeDriver: false });
    const nudges = Animated.loop(Animated.sequence([move(1), move(0)]), { iterations: TIMES });
    nudges.start();
    return () => {
      nudges.stop();
      hint.setValue(0);
    };
  }, [hint, isActive]);
  return hint;
}
