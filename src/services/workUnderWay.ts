import { createStore } from "../lib/store";

/*
 * Counts paid orders and uploads in progress, and outcomes that the user hasn't read yet. A sign-out or an update of
 * the app would interrupt them, so both check here first.
 */

const work = createStore({ pieces: 0 });

const add = (pieces: number) => work.update({ pieces: work.snapshot().pieces + pieces });

/** Returns the function to call once this piece of work is over. */
export function beginWork(): () => void {
  add(1);
  return () => add(-1);
}

export function isWorkUnderWay(): boolean {
  return work.snapshot().pieces > 0;
}

/** Resolves as soon as nothing is under way. */
export function afterWork(): Promise<void> {
  return new Promise((resolve) => {
    const resolveOnceOver = () => {
      if (isWorkUnderWay()) return;
      stopListening();
      resolve();
    };
    const stopListening = work.subscribe(resolveOnceOver);
    resolveOnceOver();
  });
}
