import { SVButton, SVNotice } from "../../../../ui";
import type { MusicAssistant } from "../useAiMusicAssistant";

interface AvailabilityProps {
  isDarkMode: boolean;
  assistant: MusicAssistant;
}

/** Why nothing can be ordered now. */
export function Availability({ isDarkMode, assistant }: AvailabilityProps) {
  const { availability, busy, refreshAvailability, loadResults } = assistant;
  if (availability === "loading") {
    return <SVNotice isDarkMode={isDarkMode} isBusy plain text="جارٍ التحقق من توفر المساعد" />;
  }
  return (
    <SVNotice
      isDarkMode={isDarkMode}
      tone="warning"
      text={availability === "error" ? "تعذّر الاتصال بالمساعد." : "المساعد غير متاح حاليًا."}
    >
      <SVButton
        isDarkMode={isDarkMode}
        tone="warning"
        compact
        title="إعادة المحاولة"
        disabled={busy !== ""}
        onPress={() => {
          void refreshAvailability();
          void loadResults();
        }}
      />
    </SVNotice>
  );
}
