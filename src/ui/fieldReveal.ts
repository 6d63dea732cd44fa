/** How a form makes room and scrolls so that the keyboard hides no field. All values are window coordinates. */

/** Free room between the field and the keyboard, and under the form's content. */
const CLEARANCE = 28;

export interface Span {
  top: number;
  height: number;
}

/** The height to add under the content: what the keyboard covers of the frame, and the clearance. */
export function spacerHeight(frame: Span, keyboardTop: number): number {
  return Math.max(0, frame.top + frame.height - keyboardTop) + CLEARANCE;
}

/**
 * How far the content must scroll. Positive for a field that is covered at the bottom, negative for one above the
 * frame.
 */
export function scrollShift(frame: Span, field: Span, keyboardTop: number, clearance = CLEARANCE): number {
  const visibleBottom = Math.min(frame.top + frame.height, keyboardTop);
  const covered = field.top + field.height + clearance - visibleBottom;
  if (covered > 0) return covered;
  return Math.min(0, field.top - frame.top);
}
