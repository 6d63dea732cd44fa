import { useEffect, useState, useSyncExternalStore } from "react";
import { createStore } from "../lib/store";
import { onForeground, SEEING_MS } from "../platform/appState";
import { onKeyboardHide, onKeyboardShow } from "../platform/keyboard";

/*
 * A press on what has just come to the screen was meant for what stood there before. So nothing that pays, cancels,
 * deletes or puts an outcome away counts before it could be seen.
 */

/** Begins when something comes, and lasts until a person has seen it. */
function createMoment() {
  const store = createStore({ isNow: false });
  let timer: ReturnType<typeof setTimeout>;
  return {
    begin(): void {
      clearTimeout(timer);
      timer = setTimeout(() => store.update({ isNow: false }), SEEING_MS);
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

/** A sheet or an alert has closed: the second half of a double press on it would hit what lay under it. */
export const tellUncovered = uncovering.begin;
export const tellNewOutcome = outcome.begin;

/** For a moment nothing leaves the screen or the sheet where the outcome stands. */
export const isOutcomeNew = outcome.isNow;
export const useOutcomeNew = () => useSyncExternalStore(outcome.subscribe, outcome.isNow);

/** True for a moment after a sheet or an alert above this has closed. */
export const useJustUncovered = () => useSyncExternalStore(uncovering.subscribe, uncovering.isNow);

/** True for a moment after `what` came to stand where it is, or all did. False while there is nothing. */
export function useJustShown(what?: string | number | boolean | null): boolean {
  const [seen, setSeen] = useState<typeof what>(null);
  const isUncovered = useSyncExternalStore(uncovering.subscribe, () => Boolean(what) && uncovering.isNow());

  useEffect(() => {
    if (!what) return undefined;
    const timer = setTimeout(() => setSeen(what), SEEING_MS);
    return () => {
      clearTimeout(timer);
      setSeen(null);
    };
  }, [what]);

  return isUncovered || (Boolean(what) && what !== seen);
}
