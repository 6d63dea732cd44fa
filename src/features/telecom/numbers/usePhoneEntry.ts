/*
 * Puts a number that was found rather than typed into the phone field, and confirms it with a
 * haptic and a notice that goes away by itself. Clipboard text and OCR results share one entry
 * step, but only the clipboard can also switch the tab and preset an amount. Whether the notice
 * shows is worked out on each render from the number now in the field.
 */
import { useState } from "react";
import { dismissKeyboard } from "../../../platform/keyboard";
import { hapticSuccess } from "../../../ui/haptics";
import type { TelecomTab } from "../tabs";
import { isComplete, phoneDataOf } from "./phoneData";
import { markedPhone } from "./phoneDisplay";
import type { RecentOperationInfo } from "./recentNumbers";
import { formatRecentOperationTitle } from "./suggestionTexts";
import { useTemporaryText } from "../useTemporaryText";
import type { PhoneInputState } from "./usePhoneInput";

interface PhoneEntryOptions {
  phoneInput: PhoneInputState;
  setTab: (tab: TelecomTab) => void;
  setAmount: (amount: string) => void;
}

interface FoundPhoneOptions {
  amount?: string;
  suggestedTab?: TelecomTab | "";
}

/** Enters the numbers that were found for the agent. */
export function usePhoneEntry({ phoneInput, setTab, setAmount }: PhoneEntryOptions) {
  const [isSuggesting, setSuggesting] = useState(false);
  const [notice, showNotice] = useTemporaryText();

  function enterForAgent(phone: string): void {
    dismissKeyboard();
    phoneInput.enterPhone(phone);
    hapticSuccess();
  }

  function announceEntered(phone: string, lastTx: RecentOperationInfo | null = null): void {
    const lastOperation = lastTx ? ` • آخر عملية: ${formatRecentOperationTitle(lastTx)}` : "";
    showNotice(`تم إدخال الرقم: ${markedPhone(phone)}${lastOperation}`, 4200);
  }

  return {
    // The notice names the entered number, so it is hidden once the number changes.
    notice: notice.includes(markedPhone(phoneInput.phoneData.phone)) ? notice : "",
    isSuggesting,
    setSuggesting,
    announceEntered,

    applyClipboardPhone: (source: string, { amount, suggestedTab }: FoundPhoneOptions = {}) => {
      const found = phoneDataOf(source);
      // Text without a complete number changes nothing, not even the keyboard or the tab.
      if (!isComplete(found)) return;
      enterForAgent(found.phone);
      // An amount of "500" is taken over only with the tab "recharge". With another tab or none,
      // the number is entered and the amount stays as it was.
      if (amount && suggestedTab === "recharge") setAmount(amount);
      if (suggestedTab) setTab(suggestedTab);
      announceEntered(found.phone);
    },

    applyOcrPhone: (phone: string) => {
      // Only an empty result is refused here. Unlike clipboard text, the number isn't tested for
      // completeness.
      if (!phone) return;
      enterForAgent(phone);
      showNotice(`تم استخراج الرقم: ${markedPhone(phone)}`, 3500);
    },
  };
}

export type PhoneEntry = ReturnType<typeof usePhoneEntry>;
