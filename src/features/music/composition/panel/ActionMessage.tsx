/*
 * Shows the notice in a live region; an error makes it red and lets screen readers announce it at
 * once, but isn't shown without a notice.
 */
import { SVText } from "../../../../ui";
import type { CompositionController } from "../service/useMusicComposition";

interface ActionMessageProps {
  controller: Pick<CompositionController, "error" | "notice">;
}

/** The result of the last action. */
export function ActionMessage({ controller: { error, notice } }: ActionMessageProps) {
  if (!notice) return null;
  return (
    <SVText
      color={error ? "danger" : "text"}
      role={error ? "alert" : undefined}
      aria-live={error ? "assertive" : "polite"}
    >
      {notice}
    </SVText>
  );
}
