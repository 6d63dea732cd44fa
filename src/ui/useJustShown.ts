import { useEffect, useState } from "react";
import { onForeground, SEEING_MS } from "../platform/appState";
import { onKeyboardHide, onKeyboardShow } from "../platform/keyboard";
import { onUncovered } from "./uncovering";

/**
 * True for a moment after `what` came to stand where it is: drawn anew, uncovered, moved by the keyboard, or with the
 * return to the app. A press in that moment was meant for what stood there before. False while there is nothing.
 */
export function useJustShown(what?: string | number | boolean | null): boolean {
  const [seen, setSeen] = useState<typeof what>(null);

  useEffect(() => {
    if (!what) return undefined;
    let timer: ReturnType<typeof setTimeout>;
    const startSeeing = () => {
      clearTimeout(timer);
      timer = setTimeout(() => setSeen(what), SEEING_MS);
    };
    const startAnew = () => {
      setSeen(null);
      startSeeing();
    };
    startSeeing();
    const comings = [onUncovered, onForeground, onKeyboardShow, onKeyboardHide];
    const stops = comings.map((onComing) => onComing(startAnew));
    return () => {
      clearTimeout(timer);
      stops.forEach((stop) => stop());
      setSeen(null);
    };
  }, [what]);

  return Boolean(what) && what !== seen;
}

/** True for a moment after a sheet or an alert above this has closed. */
export function useJustUncovered(): boolean {
  const [isNew, setNew] = useState(false);

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const stopListening = onUncovered(() => {
      setNew(true);
      clearTimeout(timer);
      timer = setTimeout(() => setNew(false), SEEING_MS);
    });
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, []);

  return isNew;
}
