import { createStore } from "../../../lib/store";
import type { AppNavigation } from "../../../frame/navigation";

export type CryptoRouteName = "home" | "deposit" | "fx" | "send" | "operations" | "details";

export interface CryptoFlowEntry {
  name: CryptoRouteName;
  params: Readonly<Record<string, unknown>>;
}

/** Moves among the wallet's own screens. Each call acts on the stack as it is at that moment. */
export interface CryptoFlowNavigator {
  push: (name: CryptoRouteName, params?: CryptoFlowEntry["params"]) => void;
  replace: (name: CryptoRouteName, params?: CryptoFlowEntry["params"]) => void;
  /** False at the wallet's first screen. */
  goBack: () => boolean;
  /** The home screen, with the named one above it. */
  resetTo: (name: CryptoRouteName, params?: CryptoFlowEntry["params"]) => void;
}

export interface CryptoScreenProps {
  navigation: AppNavigation;
  flow: CryptoFlowNavigator;
  params: CryptoFlowEntry["params"];
}

interface FlowState {
  /** Newest last, never empty. */
  stack: readonly CryptoFlowEntry[];
  /** The screen that is being built. The loading card is shown meanwhile. */
  pending: CryptoFlowEntry | null;
}

let shownFlow: CryptoFlowNavigator | null = null;

/** Moves in the wallet that is open now, if any, after the user has left the screen that called a task. */
export const shownCryptoFlow = () => shownFlow;

/** Call it when the wallet has opened, and the returned function when it has closed. */
export function noteShownFlow(flow: CryptoFlowNavigator): () => void {
  shownFlow = flow;
  return () => {
    if (shownFlow === flow) shownFlow = null;
  };
}

const HOME: CryptoFlowEntry = { name: "home", params: {} };

/** Runs the task in the frame after the next, so that the loading card is seen first. Returns a function that cancels it. */
function afterTwoFrames(task: () => void): () => void {
  const hasFrames = typeof requestAnimationFrame === "function";
  const request = hasFrames ? requestAnimationFrame : (step: () => void) => Number(setTimeout(step, 0));
  const cancel = hasFrames ? cancelAnimationFrame : clearTimeout;
  let frame = request(() => {
    frame = request(task);
  });
  return () => cancel(frame);
}

export function createCryptoFlow() {
  const store = createStore<FlowState>({ stack: [HOME], pending: null });
  let cancelChange = () => undefined as void;

  function schedule(pending: CryptoFlowEntry, change: (stack: FlowState["stack"]) => FlowState["stack"]) {
    cancelChange();
    store.update({ pending });
    cancelChange = afterTwoFrames(() =>
      store.update({ stack: change(store.snapshot().stack), pending: null }),
    );
  }

  function cancel() {
    cancelChange();
    store.update({ pending: null });
  }

  const flow: CryptoFlowNavigator = {
    push(name, params = {}) {
      const entry = { name, params };
      schedule(entry, (stack) => [...stack, entry]);
    },
    replace(name, params = {}) {
      const entry = { name, params };
      schedule(entry, (stack) => [...stack.slice(0, -1), entry]);
    },
    goBack() {
      const { stack, pending } = store.snapshot();
      if (pending) cancel();
      else if (stack.length > 1) store.update({ stack: stack.slice(0, -1) });
      else return false;
      return true;
    },
    resetTo(name, params = {}) {
      const entry = { name, params };
      if (name !== "home") return schedule(entry, () => [HOME, entry]);
      cancel();
      store.update({ stack: [HOME] });
    },
  };
  return { store, flow, cancel };
}
