/*
 * Draws the button that checks the entered values and, below it, the outcome: the player's name on
 * success or the message on failure. While result is null, there is no notice.
 */
import { SVButton, SVNotice } from "../../../../ui";
import type { DigitalOrder } from "./useDigitalOrder";

export function PlayerCheck({ order }: { order: DigitalOrder }) {
  const { check, values } = order;
  const { isChecking, result } = check;
  return (
    <>
      <SVButton
        tone="primary"
        title="تحقق من اسم اللاعب"
        icon="shield-checkmark-outline"
        loading={isChecking}
        onPress={() => check.verify(values)}
      />
      {result ? (
        <SVNotice
          tone={result.ok ? "success" : "danger"}
          text={result.ok ? `تم التحقق: ${result.name}` : result.message}
        />
      ) : null}
    </>
  );
}
