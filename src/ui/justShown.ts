import { useEffect, useEffectEvent, useState, useSyncExternalStore } from "react";
import { createStore } from "../lib/store";
import { onForeground, SEEING_MS } from "../platform/appState";
import { onKeyboardHide, onKeyboardShow } from "../platform/keyboard";

/*
 * Prices, questions and outcomes appear late, under a finger that aims at something else. So a control that pays,
 * cancels, deletes or closes an outcome ignores presses for 0.6 s (`SEEING_MS`) after something new has appeared.
 */

/**
 * What the user must have seen before a press on the control counts, such as a price's id or an outcome's text. Use
 * `true` for something that appears and disappears together with the control. If one of several parts disappears, the
 * others still count as seen.
 */
export type MustHaveSeen = Part | readonly Part[];
type Part = string | number | boolean | null | undefined;

/**
 * `isRunning` is true for `duration` ms after each `begin`. The default is the time that it takes to see something new.
 */
function createPeriod(duration = SEEING_MS) {
  const store = createStore({ isRunning: false });
  let timer: ReturnType<typeof setTimeout>;
  return {
    begin(): void {
      clearTimeout(timer);
      timer = setTimeout(() => store.update({ isRunning: false }), duration);
      store.update({ isRunning: true });
    },
    isRunning: () => store.snapshot().isRunning,
    subscribe: store.subscribe,
  };
}

/** The time after the whole screen has appeared, has moved with the keyboard, or is back in the foreground. */
const screenChange = createPeriod();
for (const onComing of [onForeground, onKeyboardShow, onKeyboardHide]) onComing(screenChange.begin);

/** The time after an order's outcome has appeared. An agent tired of waiting may press "back" just then and miss it. */
const outcome = createPeriod();

/** Call it when a sheet, an alert or a screen has closed, so that something else is visible in its place. */
export const noteScreenChange = screenChange.begin;
export const onScreenChange = (listener: () => void) =>
  screenChange.subscribe(() => {
    if (screenChange.isRunning()) listener();
  });

/**
 * On a slow connection the agent presses "confirm" again and again, and continues for a while after the outcome has
 * replaced the button. These presses must not open the row of an earlier order.
 */
const outcomeAbove = createPeriod(1500);

export function noteNewOutcome(): void {
  outcome.begin();
  outcomeAbove.begin();
}
/** True for 0.6 s after an outcome has appeared. Its screen or sheet can't be closed during this time. */
export const isOutcomeNew = outcome.isRunning;
export const useOutcomeNew = () => useSyncExternalStore(outcome.subscribe, outcome.isRunning);
/** True for 1.5 s after an outcome has appeared, for controls below it. */
export const useNewOutcomeAbove = (isBelowOutcomes: boolean) =>
  useSyncExternalStore(outcomeAbove.subscribe, () => isBelowOutcomes && outcomeAbove.isRunning());

/** True for 0.6 s after one of `parts`, or the whole screen, has appeared. False without parts. */
export function useJustShown(parts: MustHaveSeen): boolean {
  const shown = [parts].flat().filter(Boolean).map(String);
  const [seen, setSeen] = useState<readonly string[]>([]);
  const hasScreenChanged = useSyncExternalStore(
    screenChange.subscribe,
    () => shown.length > 0 && screenChange.isRunning(),
  );
  // A part that disappears and appears again counts as new.
  const stillSeen = seen.filter((part) => shown.includes(part));
  if (stillSeen.length < seen.length) setSeen(stillSeen);
  const unseen = shown.filter((part) => !seen.includes(part)).join();

  const see = useEffectEvent(() => setSeen(shown));
  useEffect(() => {
    if (!unseen) return undefined;
    const timer = setTimeout(() => see(), SEEING_MS);
    return () => clearTimeout(timer);
  }, [unseen]);

  return hasScreenChanged || unseen !== "";
}
