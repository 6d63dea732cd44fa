/*
 * Gets a customer's number from the address book. After the permission and the system picker, the
 * contact's numbers are filtered, and a single usable one goes straight to `enterNamedPhone`.
 * Several are held in `contact` until the user of the hook calls `forgetContact`.
 */
import { useState } from "react";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { showAlert } from "../../../platform/alert";
import { pickContact, requestContactsPermission } from "../../../platform/contacts";
import { readContactPhones } from "./enteredPhone";

interface ContactWithPhones {
  name: string;
  phones: readonly string[];
}

/** Takes the number from the phone's contacts. The agent chooses if the contact has several. */
export function useContactPicker(enterNamedPhone: (phone: string, name: string) => void) {
  const [contact, setContact] = useState<ContactWithPhones | null>(null);
  const [, runAlone] = useOneAtATime();

  async function openContacts(): Promise<void> {
    if ((await requestContactsPermission()) !== "granted") {
      showAlert("تنبيه", "يرجى السماح للتطبيق بالوصول إلى جهات الاتصال.");
      return;
    }
    const picked = await pickContact();
    // A null pick and a contact without numbers both end here silently. The alert below is for a
    // contact that has numbers, none of which could be read.
    if (!picked?.phones.length) return;

    const phones = readContactPhones(picked.phones);
    const [only] = phones;
    if (!only) showAlert("تنبيه", "لم يتم العثور على رقم يمني صالح في جهة الاتصال هذه.");
    else if (phones.length > 1) setContact({ name: picked.name, phones });
    else enterNamedPhone(only, picked.name);
  }

  return {
    contact,
    forgetContact: () => setContact(null),
    openContacts: () => void runAlone(openContacts).catch(() => undefined),
  };
}
