import { rialsText } from "../../lib/money";
import { SVText } from "../../ui";

interface RecordedAmountProps {
  /** Rials, as the typed text is read: "1.500" is one and a half. */
  amount: number;
}

/** Shown below an amount field while the agent types. */
export function RecordedAmount({ amount }: RecordedAmountProps) {
  if (amount <= 0) return null;
  return (
    <SVText type="label" color="textMuted">
      {`سيُسجَّل ${rialsText(amount, 2)}`}
    </SVText>
  );
}
