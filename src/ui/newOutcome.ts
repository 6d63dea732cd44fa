import { useSyncExternalStore } from "react";
import { createStore } from "../lib/store";
import { SEEING_MS } from "../platform/appState";

/*
 * Who is tired of waiting presses "back" just as the outcome comes. That press must not take it away unread: the next
 * like order would be paid anew.
 */

const outcome = createStore({ isNew: false });
let timer: ReturnType<typeof setTimeout>;

/** How an order ended has come to the screen. */
export function tellNewOutcome(): void {
  clearTimeout(timer);
  outcome.update({ isNew: true });
  timer = setTimeout(() => outcome.update({ isNew: false }), SEEING_MS);
}

/** For a moment nothing leaves the screen or the sheet where the outcome stands. */
export const isOutcomeNew = (): boolean => outcome.snapshot().isNew;

export const useOutcomeNew = (): boolean => useSyncExternalStore(outcome.subscribe, isOutcomeNew);
