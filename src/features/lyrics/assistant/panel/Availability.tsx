/*
 * Tells the user whether the assistant is still being checked, can't be reached or is closed, and
 * offers a retry in the last two cases.
 */
import { SVButton, SVNotice } from "../../../../ui";
import type { MusicAssistant } from "../useAiMusicAssistant";

/** Why nothing can be ordered now. */
export function Availability({ assistant }: { assistant: MusicAssistant }) {
  const { availability, busy, refreshAvailability, loadResults } = assistant;
  if (availability === "loading") {
    return <SVNotice isBusy plain text="جارٍ التحقق من توفر المساعد" />;
  }
  return (
    <SVNotice
      tone="warning"
      text={availability === "error" ? "تعذّر الاتصال بالمساعد." : "المساعد غير متاح حاليًا."}
    >
      <SVButton
        tone="warning"
        compact
        title="إعادة المحاولة"
        disabled={busy !== ""}
        onPress={() => {
          // The two loads start side by side, so the list of results doesn't wait for the
          // availability check.
          void refreshAvailability();
          void loadResults();
        }}
      />
    </SVNotice>
  );
}
