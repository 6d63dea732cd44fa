import { createStore } from "../lib/store";

/*
 * Paid orders and uploads under way, and outcomes that nobody has read yet. What would end them half-way (a sign-out, an
 * update of the app) asks here first.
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
