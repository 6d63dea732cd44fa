import { useEffect, useState, useSyncExternalStore } from "react";
import { createStore, type Store } from "../lib/store";
import { captureOwner } from "../services/session/owner";

/** What a screen keeps for an owner, such as an account, while it stands. */
export interface OwnedStore<State> extends Store<State> {
  /** For what waits: the test it gives says later whether the screen still stands and the same person is signed in. */
  capture: () => () => boolean;
  /** The screen stands, until the function that it gets is called. */
  open: () => () => void;
  /**
   * Runs one action at a time: nothing begins while a field that `marks` fills is filled. Afterwards such a field is as
   * it was at first, and a failure has been told.
   */
  during: <Result>(
    marks: Partial<State>,
    task: () => Promise<Result>,
    tellFailure: (error: unknown) => void,
  ) => Promise<Result | undefined>;
}

export function createOwnedStore<State extends object>(initial: State): OwnedStore<State> {
  const store = createStore(initial);
  let isOpen = false;
  return {
    ...store,
    capture() {
      const isSameOwner = captureOwner();
      return () => isOpen && isSameOwner();
    },
    open() {
      isOpen = true;
      return () => {
        isOpen = false;
      };
    },
    async during(marks, task, tellFailure) {
      const filled = (Object.keys(marks) as (keyof State)[]).filter((field) => marks[field]);
      if (filled.some((field) => store.snapshot()[field])) return undefined;
      store.update(marks);
      try {
        return await task();
      } catch (error) {
        tellFailure(error);
        return undefined;
      } finally {
        const atFirst = filled.map((field) => [field, initial[field]]);
        store.update(Object.fromEntries(atFirst) as Partial<State>);
      }
    },
  };
}

type Shown<State> = Pick<OwnedStore<State>, "snapshot" | "subscribe" | "open">;

/** Binds a screen to the store of an owner: another owner gets a store of its own. */
export function useOwnedStore<State, Actions>(
  owner: string,
  create: () => Shown<State> & Actions,
): [state: State, actions: Actions] {
  const [held, setHeld] = useState(() => ({ owner, store: create() }));
  let current = held;
  if (held.owner !== owner) {
    // Changed while drawing, so that no frame shows what belongs to the owner before.
    current = { owner, store: create() };
    setHeld(current);
  }
  const { store } = current;
  useEffect(() => store.open(), [store]);
  return [useSyncExternalStore(store.subscribe, store.snapshot), store];
}
