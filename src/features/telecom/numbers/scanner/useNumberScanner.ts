/*
 * Connects the scan button to the number field. A press closes the keyboard and the suggestions,
 * then runs one scan; its outcome is a number entered through entry, a list kept in scannedPhones
 * for the agent to pick from, or an alert. The list stays until forgetScannedPhones empties it.
 */
import { useState } from "react";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import { showAlert } from "../../../../platform/alert";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { hapticLight } from "../../../../ui/haptics";
import { launchTelecomCameraOcr } from "./numberScanner";
import { getTelecomOcrDisplayPhones, shouldShowTelecomOcrPicker } from "./scannedNumbers";
import type { PhoneEntry } from "../usePhoneEntry";

/** Reads the number with the camera. The agent chooses if there are several. */
export function useNumberScanner(entry: PhoneEntry) {
  const [isScanning, runAlone] = useOneAtATime();
  const [scannedPhones, setScannedPhones] = useState<readonly string[]>([]);

  async function scan(): Promise<void> {
    const result = await launchTelecomCameraOcr({ timeoutMs: 60_000, minStableHits: 2, throttleMs: 240 });
    // The agent closed the scanner on purpose, so nothing is shown.
    if (result.cancelled) return;
    // Several numbers come with ok false, so without this check first they would end in the alert
    // below.
    if (shouldShowTelecomOcrPicker(result)) {
      setScannedPhones(getTelecomOcrDisplayPhones(result));
      hapticLight();
    } else if (result.ok) {
      entry.applyOcrPhone(result.phone);
    } else {
      const advice = "ضع الرقم داخل الإطار فقط وحاول مرة أخرى.";
      showAlert("لم يتم التقاط رقم واضح", result.message || advice);
    }
  }

  function handleOcrCamera(): void {
    if (isScanning) return;
    dismissKeyboard();
    entry.setSuggesting(false);
    // A failed scan is reported in its result and doesn't reject; the catch covers errors while
    // that result is being applied.
    void runAlone(() =>
      scan().catch(() => showAlert("تعذر قراءة الرقم", "تعذر تشغيل ماسح الرقم. حاول مرة أخرى.")),
    );
  }

  return { isScanning, scannedPhones, forgetScannedPhones: () => setScannedPhones([]), handleOcrCamera };
}
