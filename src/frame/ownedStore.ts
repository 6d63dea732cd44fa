import { useEffect, useState, useSyncExternalStore } from "react";
import { createStore, type Store } from "../lib/store";
import { captureOwner } from "../services/session/owner";

/** The state of a screen while it is mounted. It belongs to an owner, such as an account. */
export interface OwnedStore<State> extends Store<State> {
  /**
   * For a task that waits. The returned function is true while the screen is mounted and the same account is signed in.
   */
  capture: () => () => boolean;
  /** Marks the screen as mounted. Returns the function that marks it as unmounted. */
  open: () => () => void;
  /**
   * Runs one action at a time. `marks` is written to the store while the action runs, for example `{ busy: "price" }`.
   * If one of its fields is filled already, the action doesn't start. Afterwards these fields get their initial values
   * again.
   */
  during: <Result>(
    marks: Partial<State>,
    task: () => Promise<Result>,
    onFailure: (error: unknown) => void,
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
    async during(marks, task, onFailure) {
      const filled = (Object.keys(marks) as (keyof State)[]).filter((field) => marks[field]);
      if (filled.some((field) => store.snapshot()[field])) return undefined;
      store.update(marks);
      try {
        return await task();
      } catch (error) {
        onFailure(error);
        return undefined;
      } finally {
        const atFirst = filled.map((field) => [field, initial[field]]);
        store.update(Object.fromEntries(atFirst) as Partial<State>);
      }
    },
  };
}

type Shown<State> = Pick<OwnedStore<State>, "snapshot" | "subscribe" | "open">;

/** Connects a screen to its owner's store. A new owner gets a new store. */
export function useOwnedStore<State, Actions>(
  owner: string,
  create: () => Shown<State> & Actions,
): [state: State, actions: Actions] {
  const [held, setHeld] = useState(() => ({ owner, store: create() }));
  let current = held;
  if (held.owner !== owner) {
    // Changed during the render, so that no frame shows the previous owner's state.
    current = { owner, store: create() };
    setHeld(current);
  }
  const { store } = current;
  useEffect(() => store.open(), [store]);
  return [useSyncExternalStore(store.subscribe, store.snapshot), store];
}
