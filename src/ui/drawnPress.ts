import { useEffectEvent, useLayoutEffect, useReducer, useRef } from "react";

/*
 * While the JavaScript thread is busy, React Native collects keys and presses. Then it passes them all on before React
 * draws again, so that a press would meet the handler of the last drawing, and pay an amount without its last digit.
 * So a press waits until everything that was entered before it has been drawn. Text that is entered while it waits would
 * be drawn and paid, too, although the user pressed without it, so it cancels a press that pays.
 */

/** In a browser, a key's event has no `persist`, and the back button of a modal passes no event. */
type PressEvent = { persist?: () => void } | void;

interface WaitingPress {
  /** Draws the press's control again. Also identifies the control. */
  draw: () => void;
  event: unknown;
  isEntryDrawn: boolean;
  isCancelledByText: boolean;
}

/** False from an entry until React has drawn it. */
let isDrawn = true;
/** In the order in which they arrived. Each one waits until the one before it has been handled and drawn. */
let waiting: WaitingPress[] = [];
/** React refuses to draw more than 50 times in one go, and each press needs two drawings. */
const MAX_WAITING = 20;

function keepPresses(isKept: (press: WaitingPress) => boolean): void {
  const first = waiting[0];
  waiting = waiting.filter(isKept);
  if (waiting[0] !== first) waiting[0]?.draw();
}

/**
 * For a control that takes presses or text. Pass its events to `press`: they are handled at once if everything has been
 * drawn, or else by the `handle` of the next drawing, which must check that the control isn't disabled by then. Call
 * `noteEntry` if the user has entered text. With `isCancelledByText`, that cancels a press that is still waiting.
 */
export function useDrawnPress<Event extends PressEvent>(
  handle: (event: Event) => void,
  isCancelledByText = false,
) {
  const [drawing, draw] = useReducer((count: number) => count + 1, 0);
  const isShown = useRef(false);

  const handleWaiting = useEffectEvent(() => {
    const press = waiting[0];
    if (press?.draw !== draw) return;
    if (!press.isEntryDrawn) {
      // Waits for one more drawing: the press may need what the effects of this one change, and they run before that.
      press.isEntryDrawn = true;
      draw();
      return;
    }
    waiting.shift();
    waiting[0]?.draw();
    handle(press.event as Event);
  });
  useLayoutEffect(() => {
    isDrawn = true;
    handleWaiting();
  }, [drawing]);
  useLayoutEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      // If the entry has removed this control, no drawing of it will follow.
      isDrawn = true;
      keepPresses((press) => press.draw !== draw);
    };
  }, []);

  const awaitDrawing = () => {
    isDrawn = false;
    draw();
  };
  const press = (event: Event) => {
    if (isDrawn) {
      // What the press changes must be drawn before the next press, too.
      awaitDrawing();
      handle(event);
    } else if (isShown.current && waiting.length < MAX_WAITING) {
      event?.persist?.();
      waiting.push({ draw, event, isEntryDrawn: false, isCancelledByText });
      if (waiting.length === 1) draw();
    }
  };
  const noteEntry = () => {
    awaitDrawing();
    keepPresses((press) => !press.isCancelledByText);
  };
  return { press, noteEntry };
}
