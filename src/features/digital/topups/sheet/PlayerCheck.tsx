import { SVButton, SVNotice } from "../../../../ui";
import type { DigitalOrder } from "./useDigitalOrder";

export function PlayerCheck({ isDarkMode, order }: { isDarkMode: boolean; order: DigitalOrder }) {
  const { check, values } = order;
  const { isChecking, result } = check;
  return (
    <>
      <SVButton
        isDarkMode={isDarkMode}
        tone="primary"
        title="تحقق من اسم اللاعب"
        icon="shield-checkmark-outline"
        loading={isChecking}
        onPress={() => check.verify(values)}
      />
      {result ? (
        <SVNotice
          isDarkMode={isDarkMode}
          tone={result.ok ? "success" : "danger"}
          text={result.ok ? `تم التحقق: ${result.name}` : result.message}
        />
      ) : null}
    </>
  );
}
