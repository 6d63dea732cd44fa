/**
 * Escape and the browser's back button work like the phone's back button: an open dialog gets the press first,
 * then a modal window of React Native, which listens for the release of Escape, and then the listeners below.
 */

const listeners: (() => boolean)[] = [];
let unwantedPress: KeyboardEvent | null = null;

function callListeners(event: KeyboardEvent) {
  if (event.key !== "Escape") return;
  if (!listeners.toReversed().some((listener) => listener())) unwantedPress = event;
}

/** Adds an extra entry to the history: the browser's back button leaves this entry instead of the page. */
function addHistoryEntry() {
  if (history.state !== "ahead") history.pushState("ahead", "");
}

function onHistoryMove(event: PopStateEvent) {
  if (event.state === null) {
    // The user has followed a link within the page.
    history.replaceState("ahead", "");
    return;
  }
  const press = new KeyboardEvent("keyup", { key: "Escape", bubbles: true });
  document.dispatchEvent(press);
  if (press === unwantedPress) leavePage();
  else addHistoryEntry();
}

let isListening = false;

function startListening() {
  if (isListening) return;
  isListening = true;
  if (history.state === null) history.replaceState("start", "");
  addHistoryEntry();
  window.addEventListener("keyup", callListeners);
  window.addEventListener("popstate", onHistoryMove);
  // The extra entry is gone if there was no page to leave to, or if the user has come back to this page.
  window.addEventListener("pointerdown", addHistoryEntry, true);
}

/** The newest listener is called first. It returns true if it has handled the press. */
export function onHardwareBack(listener: () => boolean): () => void {
  startListening();
  listeners.push(listener);
  return () => {
    const index = listeners.indexOf(listener);
    if (index >= 0) listeners.splice(index, 1);
  };
}

/** Leaves the page for the one before it, if there is one. */
function leavePage(): void {
  history.go(history.state === "ahead" ? -2 : -1);
}
