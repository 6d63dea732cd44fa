import { useEffect, useEffectEvent } from "react";
import { readClipboard } from "../../../platform/clipboard";
import {
  analyzeTelecomClipboardText,
  createClipboardFingerprint,
  type ClipboardTelecomAnalysis,
} from "./clipboardText";
import { markClipboardProcessed, wasClipboardHandled } from "./handledClipboard";
import type { RecentOperationInfo } from "./recentNumbers";
import type { PhoneEntry } from "./usePhoneEntry";
import type { RecentSuggestions } from "./useTelecomRecentSuggestions";

interface CopiedNumber extends ClipboardTelecomAnalysis {
  fingerprint: string;
  /** The last of the numbers in the text. */
  phone: string;
}

/** The copied text, if it has a number and wasn't used before. */
async function readNewClipboard(): Promise<CopiedNumber | null> {
  const copied = await readClipboard();
  const analysis = analyzeTelecomClipboardText(copied);
  const phone = analysis.phones.at(-1);
  if (!phone) return null;
  const fingerprint = createClipboardFingerprint(copied);
  return (await wasClipboardHandled(fingerprint)) ? null : { ...analysis, fingerprint, phone };
}

interface ClipboardCheckOptions {
  isEnabled: boolean;
  /** The number in the field. */
  phone: string;
  entry: PhoneEntry;
  getRecentInfoForPhones: RecentSuggestions["getRecentInfoForPhones"];
}

/** Enters the copied number when the field appears and when the user switches this on. */
export function useClipboardCheck(options: ClipboardCheckOptions): void {
  const { isEnabled, phone, entry, getRecentInfoForPhones } = options;
  const isFieldFree = useEffectEvent(() => phone.length < 3);
  const enter = useEffectEvent((copied: CopiedNumber) => {
    entry.applyClipboardPhone(copied.phone, copied);
    return getRecentInfoForPhones([copied.phone]);
  });
  const showLastOperation = useEffectEvent((lastTx: RecentOperationInfo) => {
    if (lastTx.phone === phone) entry.announceEntered(phone, lastTx);
  });

  useEffect(() => {
    if (!isEnabled) return undefined;
    let isCurrent = true;

    async function checkClipboardAI(): Promise<void> {
      if (!isFieldFree()) return;
      const copied = await readNewClipboard();
      // The agent may have begun to type meanwhile.
      if (!copied || !isCurrent || !isFieldFree()) return;
      void markClipboardProcessed(copied.fingerprint, copied.phone);
      // The number doesn't wait for the operations log, which may have to be fetched.
      const [recent] = await enter(copied);
      if (isCurrent && recent?.lastTx) showLastOperation(recent.lastTx);
    }
    checkClipboardAI().catch(() => undefined);

    return () => {
      isCurrent = false;
    };
  }, [isEnabled]);
}
