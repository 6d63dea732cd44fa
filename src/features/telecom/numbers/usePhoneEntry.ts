import { useState } from "react";
import { dismissKeyboard } from "../../../platform/keyboard";
import { hapticSuccess } from "../../../ui/haptics";
import type { TelecomTab } from "../tabs";
import { isNextNumber, readEnteredPhone } from "./enteredPhone";
import { isComplete, phoneDataOf, type PhoneData } from "./phoneData";
import { markedPhone } from "./phoneDisplay";
import type { RecentOperationInfo } from "./recentNumbers";
import { formatRecentOperationTitle } from "./suggestionTexts";
import { useTemporaryText } from "../useTemporaryText";

interface PhoneEntryOptions {
  phoneData: PhoneData;
  setPhoneData: (phoneData: PhoneData) => void;
  setTab: (tab: TelecomTab) => void;
  setAmount: (amount: string) => void;
  resetQueryInfo: () => void;
}

interface FoundPhoneOptions {
  amount?: string;
  suggestedTab?: TelecomTab | "";
}

export const canSuggest = (phone: string) => phone.length >= 3 && phone.length <= 8;

/** Everything that changes the number in the field. */
export function usePhoneEntry(options: PhoneEntryOptions) {
  const { phoneData, setPhoneData, setTab, setAmount, resetQueryInfo } = options;
  const [isSuggesting, setSuggesting] = useState(false);
  const [notice, showNotice] = useTemporaryText();

  /** Called for every number, typed or not. */
  function handlePhoneChange(entered: string): void {
    const phone = readEnteredPhone(entered, phoneData.phone);
    setPhoneData(phoneDataOf(phone));
    setSuggesting(canSuggest(phone));
    if (!entered || isNextNumber(phone, phoneData.phone)) setAmount("");
    // The line query was about the previous number.
    if (phone !== phoneData.phone) resetQueryInfo();
  }

  function enterForAgent(phone: string): void {
    dismissKeyboard();
    handlePhoneChange(phone);
    hapticSuccess();
  }

  function announceEntered(phone: string, lastTx: RecentOperationInfo | null = null): void {
    const lastOperation = lastTx ? ` • آخر عملية: ${formatRecentOperationTitle(lastTx)}` : "";
    showNotice(`تم إدخال الرقم: ${markedPhone(phone)}${lastOperation}`, 4200);
  }

  return {
    // The notice names the entered number, so it is hidden once the number changes.
    notice: notice.includes(markedPhone(phoneData.phone)) ? notice : "",
    isSuggesting,
    setSuggesting,
    handlePhoneChange,
    announceEntered,

    applyClipboardPhone: (source: string, { amount, suggestedTab }: FoundPhoneOptions = {}) => {
      const found = phoneDataOf(source);
      if (!isComplete(found)) return;
      enterForAgent(found.phone);
      if (amount && suggestedTab === "recharge") setAmount(amount);
      if (suggestedTab) setTab(suggestedTab);
      announceEntered(found.phone);
    },

    applyOcrPhone: (phone: string) => {
      if (!phone) return;
      enterForAgent(phone);
      showNotice(`تم استخراج الرقم: ${markedPhone(phone)}`, 3500);
    },
  };
}

export type PhoneEntry = ReturnType<typeof usePhoneEntry>;
