import { AccessibilityInfo } from "react-native";

/** Animations of size and opacity go on by themselves and leave the scripts free. */
export const hasNativeMotion = true;

export function prefersReducedMotion(): Promise<boolean> {
  return AccessibilityInfo.isReduceMotionEnabled();
}

export function onReducedMotionChange(listener: (isReduced: boolean) => void): () => void {
  const subscription = AccessibilityInfo.addEventListener("reduceMotionChanged", listener);
  return () => subscription.remove();
}
