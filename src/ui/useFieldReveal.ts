/*
 * Turns keyboard events and view measurements into a spacer height and scroll positions that bring
 * the focused field, then an optional button, into view. The refs hold what the events report;
 * only the spacer is state and causes a render. The form has to report both field focus and its
 * scroll offset, since the calculation rests on them. Measurements arrive later, so a field run
 * checks after each one whether it is still current.
 */
import { useEffect, useEffectEvent, useRef, useState, type RefObject } from "react";
import type { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { focusedField } from "../platform/focusedField";
import type { MeasurableView } from "../platform/focusedFieldTypes";
import {
  keyboardFrame,
  onKeyboardFrameChange,
  onKeyboardHide,
  onKeyboardShow,
  type KeyboardFrame,
} from "../platform/keyboard";
import { scrollShift, spacerHeight, type Span } from "./fieldReveal";

/** Free room under the form's button. */
const BUTTON_CLEARANCE = 12;

interface Scroller {
  scrollTo(position: { y: number; animated: boolean }): void;
}

/** Keeps the focused field of a form above the keyboard. */
export function useFieldReveal(frame: RefObject<View | null>, scrollView: RefObject<Scroller | null>) {
  const insets = useSafeAreaInsets();
  const [spacer, setSpacer] = useState(0);
  const field = useRef<MeasurableView>(null);
  const button = useRef<MeasurableView>(null);
  const keyboard = useRef<KeyboardFrame>(null);
  // `scrollTo` takes an absolute position while the shifts are relative, so the form would jump if
  // `onScroll` weren't called with each new offset.
  const scrollOffset = useRef(0);
  // Only the newest call of `reveal` may act. Hiding the keyboard or unmounting the form cancels a running one, too.
  const generation = useRef(0);

  async function reveal() {
    await revealField();
    await revealButton();
  }

  async function revealField() {
    const target = focusedField();
    const shown = keyboard.current ?? keyboardFrame();
    if (!frame.current || !target || target !== field.current || !shown) return;
    // Android measures views from below the status bar.
    const keyboardTop = shown.screenY - insets.top;
    // Counted only past the guard: a call that finds nothing to reveal doesn't cancel a running
    // one.
    const run = ++generation.current;

    const frameSpan = await measure(frame.current);
    if (run !== generation.current || frameSpan.height <= 0) return;
    setSpacer(spacerHeight(frameSpan, keyboardTop));

    const fieldSpan = await measure(target);
    if (run !== generation.current || target !== focusedField()) return;
    const shift = scrollShift(frameSpan, fieldSpan, keyboardTop);
    if (shift) scrollView.current?.scrollTo({ y: Math.max(0, scrollOffset.current + shift), animated: true });
  }

  /** Never scrolls so far that the focused field disappears. */
  async function revealButton() {
    const focused = focusedField();
    if (!frame.current || !button.current) return;
    const shown = focused && (keyboard.current ?? keyboardFrame());
    // Without a focused field or a keyboard, only the frame's own bottom limits the view.
    const keyboardTop = shown ? shown.screenY - insets.top : Infinity;

    const [frameSpan, buttonSpan, fieldSpan] = await Promise.all([
      measure(frame.current),
      measure(button.current),
      focused && measure(focused),
    ]);
    const covered = scrollShift(frameSpan, buttonSpan, keyboardTop, BUTTON_CLEARANCE);
    // The field can rise only until its top meets the frame's: with tops of 440 and 100, a wanted
    // shift of 462 becomes 340.
    const shift = fieldSpan ? Math.min(covered, fieldSpan.top - frameSpan.top) : covered;
    if (shift > 0) scrollView.current?.scrollTo({ y: scrollOffset.current + shift, animated: true });
  }

  // An effect event reads the insets of the latest render, although the subscriptions are made
  // once.
  const onFrame = useEffectEvent((shown: KeyboardFrame) => {
    keyboard.current = shown;
    reveal();
  });
  const onHide = useEffectEvent(() => {
    keyboard.current = null;
    // Without this, a measurement under way could bring back the spacer after the keyboard has
    // gone.
    generation.current += 1;
    setSpacer(0);
    revealButton();
  });

  useEffect(() => {
    const subscriptions = [
      onKeyboardShow((shown) => onFrame(shown)),
      onKeyboardFrameChange((shown) => onFrame(shown)),
      onKeyboardHide(() => onHide()),
    ];
    return () => {
      generation.current += 1;
      subscriptions.forEach((unsubscribe) => unsubscribe());
    };
  }, []);

  return {
    spacer,
    reveal,
    onFieldFocus: () => {
      // `revealField` acts only while this same view has the focus, so a field that didn't report
      // itself doesn't move the form.
      field.current = focusedField();
      reveal();
    },
    /** Scrolls to this view, too, such as the button that the user needs next. Null ends that. */
    keepVisible: (view: MeasurableView | null) => {
      button.current = view;
      revealButton();
    },
    onScroll: (offset: number) => {
      scrollOffset.current = offset;
    },
  };
}

/**
 * The promise stays pending if the view never calls back, and the waiting caller then does nothing
 * more.
 */
function measure(view: MeasurableView): Promise<Span> {
  return new Promise((resolve) =>
    view.measureInWindow((_x, top, _width, height) => resolve({ top, height })),
  );
}
