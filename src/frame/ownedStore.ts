import { useEffect, useState, useSyncExternalStore } from "react";
import { createStore, type Store } from "../lib/store";
import { captureOwner } from "../services/session/owner";

/** What a screen keeps for an owner, such as an account, while it stands. */
export interface OwnedStore<State> extends Store<State> {
  /** For what waits: the test it gives says later whether the screen still stands and the same person is signed in. */
  capture: () => () => boolean;
  /** The screen stands, until the function that it gets is called. */
  open: () => () => void;
}

export function createOwnedStore<State extends object>(initial: State): OwnedStore<State> {
  let isOpen = false;
  return {
    ...createStore(initial),
    capture() {
      const owner = captureOwner();
      return () => isOpen && owner.isCurrent();
    },
    open() {
      isOpen = true;
      return () => {
        isOpen = false;
      };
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
