import { useEffect, useLayoutEffect, useRef, useState } from "react";
import type { GestureResponderEvent, View } from "react-native";
import { isFresh } from "../lib/dates";
import { SEEING_MS } from "../platform/appState";
import { isTouchedAt } from "../platform/touchedView";
import { onUncovered } from "./justShown";

/*
 * The second half of a double press hits whatever the first half has brought under the finger: the menu's "close", the
 * tile below a sheet, the next row of a list. It counts for none of them, only for what was pressed first.
 */

let lastPress: { control: unknown; x: number; y: number; at: number } | null = null;

/** How far apart, in points, two presses in one place may lie. */
const SPREAD = 20;
/** Who waits for an answer presses in the same place again. */
const WAITING_MS = 2000;

/** Whether a press counts: not where something else was pressed a moment ago, nor on what was drawn there since. */
export function takePress({ currentTarget, nativeEvent }: GestureResponderEvent, drawnAt = 0): boolean {
  const press = { control: currentTarget, x: nativeEvent.pageX, y: nativeEvent.pageY, at: Date.now() };
  if (lastPress && lastPress.control !== press.control && isFresh(lastPress.at, WAITING_MS)) {
    const isSamePlace = Math.hypot(press.x - lastPress.x, press.y - lastPress.y) < SPREAD;
    if (isSamePlace && isFresh(Math.max(lastPress.at, drawnAt), SEEING_MS)) return false;
  }
  // A screen reader presses without a finger.
  lastPress = Number.isFinite(press.x) ? press : null;
  return true;
}

/** Whoever types has left the place. */
export function forgetPress(): void {
  lastPress = null;
}

function liesUnderFinger(control: View): boolean {
  if (!lastPress || lastPress.control === control || !isFresh(lastPress.at, WAITING_MS)) return false;
  return isTouchedAt(control, lastPress.x, lastPress.y);
}

/**
 * For a control that is drawn, uncovered or moved to where the finger lies: until it could be seen it takes no press.
 * One that was only moved, or slides in with its sheet, knows of it at the first try.
 */
export function useUnderFinger() {
  const control = useRef<View>(null);
  const drawnAt = useRef(0);
  const [heldUntil, hold] = useState(0);

  useLayoutEffect(() => {
    drawnAt.current = Date.now();
    const look = () => {
      if (control.current && liesUnderFinger(control.current)) hold(Date.now() + SEEING_MS);
    };
    look();
    return onUncovered(look);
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
