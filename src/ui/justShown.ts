import { useEffect, useEffectEvent, useState, useSyncExternalStore } from "react";
import { createStore } from "../lib/store";
import { onForeground, SEEING_MS } from "../platform/appState";
import { onKeyboardHide, onKeyboardShow } from "../platform/keyboard";

/*
 * A press on what has just come to the screen was meant for what stood there before. So nothing that pays, cancels,
 * deletes or puts an outcome away counts before it could be seen.
 */

/**
 * What a press answers, such as a price's id or an outcome's text; `true` for what comes and goes with the control. Of
 * several things, one that goes leaves the others seen.
 */
export type Answered = Part | readonly Part[];
type Part = string | number | boolean | null | undefined;

/** Begins when something comes, and lasts until a person has seen it. */
function createMoment(duration = SEEING_MS) {
  const store = createStore({ isNow: false });
  let timer: ReturnType<typeof setTimeout>;
  return {
    begin(): void {
      clearTimeout(timer);
      timer = setTimeout(() => store.update({ isNow: false }), duration);
      store.update({ isNow: true });
    },
    isNow: () => store.snapshot().isNow,
    subscribe: store.subscribe,
  };
}

/** Everything on the screen was uncovered, has moved with the keyboard, or is back with the app. */
const uncovering = createMoment();
for (const onComing of [onForeground, onKeyboardShow, onKeyboardHide]) onComing(uncovering.begin);

/** How an order ended has come: who is tired of waiting presses "back" just then, and would not read it. */
const outcome = createMoment();

/** A sheet, an alert or a screen has gone, and what lay under it has come. */
export const tellUncovered = uncovering.begin;
export const onUncovered = (listener: () => void) =>
  uncovering.subscribe(() => {
    if (uncovering.isNow()) listener();
  });

/**
 * On a slow connection the agent presses "confirm" again and again, and goes on for a while after the outcome has replaced
 * the button. A row of an earlier order must not open then.
 */
const outcomeAbove = createMoment(1500);

export function tellNewOutcome(): void {
  outcome.begin();
  outcomeAbove.begin();
}
/** For a moment nothing leaves the screen or the sheet where the outcome stands. */
export const isOutcomeNew = outcome.isNow;
export const useOutcomeNew = () => useSyncExternalStore(outcome.subscribe, outcome.isNow);
/** True for 1.5 s after an outcome has appeared, for controls below it. */
export const useNewOutcomeAbove = (isBelowOutcomes: boolean) =>
  useSyncExternalStore(outcomeAbove.subscribe, () => isBelowOutcomes && outcomeAbove.isNow());

/** True for a moment after something of `answered` came to stand where it is, or all did. False while there is nothing. */
export function useJustShown(answered: Answered): boolean {
  const shown = [answered].flat().filter(Boolean).map(String);
  const [seen, setSeen] = useState<readonly string[]>([]);
  const isUncovered = useSyncExternalStore(
    uncovering.subscribe,
    () => shown.length > 0 && uncovering.isNow(),
  );
  // What comes again is new again.
  const stillSeen = seen.filter((part) => shown.includes(part));
  if (stillSeen.length < seen.length) setSeen(stillSeen);
  const unseen = shown.filter((part) => !seen.includes(part)).join();

  const see = useEffectEvent(() => setSeen(shown));
  useEffect(() => {
    if (!unseen) return undefined;
    const timer = setTimeout(() => see(), SEEING_MS);
    return () => clearTimeout(timer);
  }, [unseen]);

  return isUncovered || unseen !== "";
}
