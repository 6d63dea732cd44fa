import { useEffect, useLayoutEffect, useRef, useState } from "react";
import type { GestureResponderEvent, View } from "react-native";
import { isFresh } from "../lib/dates";
import { SEEING_MS } from "../platform/appState";
import { isTouchedAt } from "../platform/touchedView";
import { onScreenChange } from "./justShown";

/*
 * The second half of a double press hits whatever the first half has brought under the finger: the menu's "close", the
 * tile below a sheet, the next row of a list. All controls ignore it, except the one that was pressed first.
 */

let lastPress: { control: unknown; x: number; y: number; at: number } | null = null;

/** Two presses are in the same place if they are less than this number of points apart. */
const SPREAD = 20;
/** For so long after a press, a control that appears in its place is protected: a waiting agent keeps pressing. */
const WAITING_MS = 2000;

/**
 * Returns whether a press counts. It doesn't if another control was pressed in the same place, and that press or the
 * drawing of this control was less than 0.6 s ago.
 */
export function takePress({ currentTarget, nativeEvent }: GestureResponderEvent, drawnAt = 0): boolean {
  // In a browser, the press of a key has no `nativeEvent`.
  const { pageX: x, pageY: y } = nativeEvent ?? { pageX: NaN, pageY: NaN };
  const press = { control: currentTarget, x, y, at: Date.now() };
  if (lastPress && lastPress.control !== press.control && isFresh(lastPress.at, WAITING_MS)) {
    const isSamePlace = Math.hypot(press.x - lastPress.x, press.y - lastPress.y) < SPREAD;
    if (isSamePlace && isFresh(Math.max(lastPress.at, drawnAt), SEEING_MS)) return false;
  }
  // The press of a screen reader or of a key has no place.
  lastPress = Number.isFinite(press.x) ? press : null;
  return true;
}

/** Call it when the user types: the finger has left the place of the last press. */
export function forgetPress(): void {
  lastPress = null;
}

function isAtLastPress(control: View): boolean {
  if (!lastPress || lastPress.control === control || !isFresh(lastPress.at, WAITING_MS)) return false;
  return isTouchedAt(control, lastPress.x, lastPress.y);
}

/**
 * Protects a control that appears where the last press was: it takes no press for 0.6 s. `isUnderFinger` says so from
 * the start if the control was drawn there or uncovered. If it was moved there, or slides in with its sheet, the first
 * press finds out: `takes` returns false, and `isUnderFinger` becomes true.
 */
export function useUnderFinger() {
  const control = useRef<View>(null);
  const drawnAt = useRef(0);
  const [heldUntil, hold] = useState(0);

  useLayoutEffect(() => {
    drawnAt.current = Date.now();
    const look = () => {
      if (control.current && isAtLastPress(control.current)) hold(Date.now() + SEEING_MS);
    };
    look();
    return onScreenChange(look);
  }, []);
  useEffect(() => {
    if (!heldUntil) return undefined;
    const timer = setTimeout(() => hold(0), heldUntil - Date.now());
    return () => clearTimeout(timer);
  }, [heldUntil]);

  const takes = (event: GestureResponderEvent) => {
    const isTaken = takePress(event, drawnAt.current);
    if (!isTaken && lastPress) hold(Math.max(lastPress.at, drawnAt.current) + SEEING_MS);
    return isTaken;
  };
  return { control, isUnderFinger: heldUntil > 0, takes };
}
