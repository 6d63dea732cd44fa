import { useRef } from "react";
import type { GestureResponderEvent, LayoutChangeEvent } from "react-native";
import { useDrawnPress } from "../../../../ui";

export interface ScrubberOptions {
  enabled?: boolean;
  /** Called during a drag. 0 is the rail's left end, 1 its right end. */
  onChange?: (fraction: number) => void;
  onCommit?: (fraction: number) => void;
  /** Called if the drag was cancelled. */
  onCancel?: () => void;
}

const DRAG_BEGINS = 6;
const SIDEWAYS = 1.2;

/**
 * The gestures of a rail that runs from left to right. Pass `drag` to a view and `tap` to a pressable that fills it. Their
 * other children must ignore touches. Only a horizontal move starts a drag, so that the page can still be scrolled.
 */
export function useSVScrubber({ enabled = true, onChange, onCommit, onCancel }: ScrubberOptions) {
  const width = useRef(1);
  const touch = useRef({ x: 0, pageX: 0, pageY: 0, isDragged: false });

  const fractionAt = (x: number) => Math.min(1, Math.max(0, x / width.current));
  const change = ({ nativeEvent }: GestureResponderEvent) => {
    if (enabled) onChange?.(fractionAt(nativeEvent.locationX));
  };
  const { press: release } = useDrawnPress(({ nativeEvent }: GestureResponderEvent) => {
    if (enabled) onCommit?.(fractionAt(nativeEvent.locationX));
    else onCancel?.();
  });

  const drag = {
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      width.current = Math.max(1, nativeEvent.layout.width);
    },
    onStartShouldSetResponderCapture({ nativeEvent }: GestureResponderEvent) {
      const { locationX, pageX, pageY } = nativeEvent;
      touch.current = { x: locationX, pageX, pageY, isDragged: false };
      return false;
    },
    onMoveShouldSetResponder({ nativeEvent }: GestureResponderEvent) {
      const across = Math.abs(nativeEvent.pageX - touch.current.pageX);
      const down = Math.abs(nativeEvent.pageY - touch.current.pageY);
      return enabled && across >= DRAG_BEGINS && across > SIDEWAYS * down;
    },
    onResponderGrant(event: GestureResponderEvent) {
      touch.current.isDragged = true;
      change(event);
      // Prevents the native scrolling from taking over the touch.
      return true;
    },
    onResponderMove: change,
    onResponderRelease: release,
    onResponderTerminate: () => onCancel?.(),
  };

  const tap = {
    disabled: !enabled,
    onPress() {
      // Browsers also report a click after a drag with the mouse.
      if (!touch.current.isDragged) (onCommit ?? onChange)?.(fractionAt(touch.current.x));
    },
  };
  return { drag, tap };
}
