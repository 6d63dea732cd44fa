import { useEffect, useState } from "react";
import { onForeground } from "../platform/appState";
import { onKeyboardHide, onKeyboardShow } from "../platform/keyboard";

/** What a person needs to see something before a press can be meant for it. */
const SEEING_MS = 600;

/**
 * True for a moment after `what` came to stand on the screen: with its component, in the place of something else, moved
 * by the keyboard or with the return to the app. A press in that moment was meant for what stood there before.
 * False while there is nothing.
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
    const stops = [onForeground(startAnew), onKeyboardShow(startAnew), onKeyboardHide(startAnew)];
    return () => {
      clearTimeout(timer);
      stops.forEach((stop) => stop());
      setSeen(null);
    };
  }, [what]);

  return Boolean(what) && what !== seen;
}
