/*
 * Brings together the ways in which a customer's number gets into the field and what is shown
 * about it. The hooks called here share one phoneInput, and a number that is entered flows from it
 * into the line query, the contact name, the debt warning and the suggestions. The query's state
 * comes from the parent and is passed on to both the line query and the package shortcut. Scanned
 * numbers and contacts with several numbers go through a choice sheet first.
 */
import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { dismissKeyboard } from "../../../platform/keyboard";
import type { TelecomPolicy } from "../../../services/telecom/policy";
import { SV_SPACE, SVNotice } from "../../../ui";
import { hapticLight } from "../../../ui/haptics";
import type { TelecomQueryInfo } from "../line/queryInfo";
import { useLineQuery } from "../line/useLineQuery";
import type { SetModalConfig } from "../orders/draft";
import { SuggestionList } from "../suggestions/SuggestionList";
import { usePackageShortcut } from "../suggestions/usePackageShortcut";
import type { TelecomTab } from "../tabs";
import { PhoneChoiceSheet } from "./PhoneChoiceSheet";
import { PhoneRow } from "./PhoneRow";
import type { RecentNumberEntry } from "./recentNumbers";
import { NumberScannerSheet } from "./scanner/NumberScannerSheet";
import { useNumberScanner } from "./scanner/useNumberScanner";
import { useClipboardCheck } from "./useClipboardCheck";
import { useContactPicker } from "./useContactPicker";
import { usePhoneEntry } from "./usePhoneEntry";
import type { PhoneInputState } from "./usePhoneInput";
import { useTelecomContactName } from "./useTelecomContactName";
import { useTelecomDebtWarning } from "./useTelecomDebtWarning";
import { useTelecomPhoneSuggestions, useTelecomRecentSuggestions } from "./useTelecomRecentSuggestions";

interface PhoneInputBoxProps {
  phoneInput: PhoneInputState;
  tab: TelecomTab;
  setTab: (tab: TelecomTab) => void;
  queryInfo: TelecomQueryInfo;
  setQueryInfo: (queryInfo: TelecomQueryInfo) => void;
  setAmount: (amount: string) => void;
  setModalConfig: SetModalConfig;
  /** The terms by which the packages of a suggested number are priced. */
  telecomPolicy: TelecomPolicy;
  northRate: number;
}

/** The customer's number: typed, pasted, scanned or from the contacts, with what is known about it. */
export function PhoneInputBox(props: PhoneInputBoxProps) {
  const { phoneInput, tab, setTab, queryInfo, setQueryInfo, setAmount } = props;
  const { phoneData, enterPhone } = phoneInput;
  const { phone } = phoneData;
  const { userInfo, isClipboardEnabled } = useApp();

  // Automatic queries depend on the tab, so changing it can start one without a change of the
  // number.
  const query = useLineQuery({ phoneData, isPackagesTab: tab === "packages", queryInfo, setQueryInfo });
  const entry = usePhoneEntry({ phoneInput, setTab, setAmount });
  const { contactName, rememberContactName } = useTelecomContactName(phone);
  const debtWarning = useTelecomDebtWarning(phone, phone);
  const { recentNumbers, packageCatalogIndex, getRecentInfoForPhones } =
    useTelecomRecentSuggestions(userInfo);
  // The list follows entry.isSuggesting, which the field's focus turns on and a finished shortcut
  // turns off.
  const suggestions = useTelecomPhoneSuggestions(phone, recentNumbers, entry.isSuggesting);

  const scanner = useNumberScanner(entry);
  // enterNamedPhone is declared further down; this works because function declarations are
  // hoisted, and would fail with a const arrow function.
  const contacts = useContactPicker(enterNamedPhone);
  useClipboardCheck({ isEnabled: isClipboardEnabled, phone, entry, getRecentInfoForPhones });

  const { telecomPolicy, northRate, setModalConfig } = props;
  // The shortcut gets the startQuery of the line query, so both take turns from the same source.
  // With a source of its own, a late answer from one could overwrite the newer state of the other.
  const shortcut = usePackageShortcut({
    ...{ queryInfo, setQueryInfo, startQuery: query.startQuery },
    ...{ packageCatalogIndex, telecomPolicy, northRate, setModalConfig },
    // By now queryInfo can already be about readyPhone. As its phone then equals the number
    // entered here, useLineQuery doesn't reset it when the field changes.
    onReady: (readyPhone) => {
      enterPhone(readyPhone.phone);
      setTab("packages");
      entry.setSuggesting(false);
    },
  });

  // Used for contacts and suggestions, where the name is known along with the number. The name is
  // handed over first, so it is already there when the field changes to that number.
  function enterNamedPhone(namedPhone: string, name: string): void {
    rememberContactName(namedPhone, name);
    enterPhone(namedPhone);
  }

  // The keyboard would otherwise stay open over the content below, as choosing a suggestion ends
  // the typing.
  function enterSuggestion(suggested: RecentNumberEntry): void {
    dismissKeyboard();
    hapticLight();
    enterNamedPhone(suggested.phone, suggested.name);
  }

  return (
    <View style={styles.box}>
      {entry.notice ? <SVNotice tone="success" text={entry.notice} plain /> : null}
      {debtWarning ? <SVNotice tone="warning" text={debtWarning.message} /> : null}
      <PhoneRow
        phoneInput={phoneInput}
        contactName={contactName}
        isScanning={scanner.isScanning}
        isQuerying={query.isQuerying}
        onFocus={() => entry.setSuggesting(true)}
        onScan={scanner.handleOcrCamera}
        onQuery={() => void query.handleManualQuery()}
        onOpenContacts={contacts.openContacts}
      />
      <SuggestionList
        entries={suggestions}
        packageCatalogIndex={packageCatalogIndex}
        onChoose={enterSuggestion}
        shortcut={shortcut}
      />
      <NumberScannerSheet />
      <PhoneChoiceSheet
        icon="scan-outline"
        title="اختر الرقم الصحيح"
        subtitle="اختر الرقم الظاهر داخل إطار الماسح"
        phones={scanner.scannedPhones}
        hasNetworkChips
        onChoose={(chosen) => {
          // Emptying the list is what closes the sheet.
          scanner.forgetScannedPhones();
          // A scanned number takes the same way in as a pasted one, through entry and not directly
          // through enterPhone.
          entry.applyClipboardPhone(chosen);
        }}
        onClose={scanner.forgetScannedPhones}
      />
      <PhoneChoiceSheet
        icon="person-outline"
        title="العميل لديه عدة أرقام"
        subtitle={contacts.contact?.name ?? ""}
        phones={contacts.contact?.phones ?? []}
        onChoose={(chosen) => {
          // Closes the sheet by removing its numbers. The name can still be read in the next
          // statement, because contacts is the object of this render and the new state shows only
          // in the next one.
          contacts.forgetContact();
          enterNamedPhone(chosen, contacts.contact?.name ?? "");
        }}
        onClose={contacts.forgetContact}
      />
    </View>
  );
}

const styles = StyleSheet.create({ box: { gap: SV_SPACE[2] } });
