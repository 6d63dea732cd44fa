/*
 * Computes a page's bottom padding: the inset plus an extra, but at least 84, so an inset of 51
 * gives 85.
 */
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { positiveNumber } from "../../../lib/numbers";

const SMALLEST = 84;

export function cryptoBottomPadding(inset?: unknown, extra = 34): number {
  return Math.max(SMALLEST, positiveNumber(inset) + extra);
}

export function useCryptoBottomPadding(extra = 34): number {
  return cryptoBottomPadding(useSafeAreaInsets().bottom, extra);
}
