import { AccessibilityInfo } from "react-native";

/** Animations of size and opacity run natively, without keeping JavaScript busy. */
export const hasNativeMotion = true;

export function prefersReducedMotion(): Promise<boolean> {
  return AccessibilityInfo.isReduceMotionEnabled();
}

export function onReducedMotionChange(listener: (isReduced: boolean) => void): () => void {
  const subscription = AccessibilityInfo.addEventListener("reduceMotionChanged", listener);
  return () => subscription.remove();
}
