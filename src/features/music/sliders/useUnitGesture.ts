import { useState } from "react";
import { useSVScrubber } from "../../ai/shared/controls/useSVScrubber";
import { nearestStep } from "./unitSteps";

interface UnitGesture {
  value: number;
  precision?: number;
  /** Identifies what the value belongs to. */
  interactionKey: unknown;
  disabled: boolean;
  onInteractionStart?: () => void;
  onChange: (value: number) => void;
}

/** The slider's state when the finger touched it; null between gestures. */
type Start = Pick<UnitGesture, "interactionKey" | "value"> | null;

/** A gesture is dropped if the slider's value or subject changes before the finger is lifted. */
export function useUnitGesture({
  value,
  precision,
  interactionKey,
  disabled,
  onInteractionStart,
  onChange,
}: UnitGesture) {
  const [start, setStart] = useState<Start>(null);
  const [isLost, setLost] = useState(false);
  const [draft, setDraft] = useState<number | null>(null);

  if (start && !isLost && (disabled || start.interactionKey !== interactionKey || start.value !== value)) {
    setLost(true);
    setDraft(null);
  }

  function begin(): void {
    if (disabled || start) return;
    setStart({ interactionKey, value });
    onInteractionStart?.();
  }

  function end(): void {
    setStart(null);
    setLost(false);
    setDraft(null);
  }

  function commit(fraction: number): void {
    begin();
    end();
    if (!disabled && !isLost) onChange(nearestStep(fraction, precision));
  }

  const scrubber = useSVScrubber({
    enabled: !disabled,
    onChange(fraction) {
      begin();
      if (!disabled && !isLost) setDraft(nearestStep(fraction, precision));
    },
    onCommit: commit,
    onCancel: end,
  });
  return { ...scrubber, draft, commit, cancel: end };
}
