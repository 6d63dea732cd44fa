/*
 * Supplies a contact name for the number in the field, from a map that lasts as long as the
 * component. A complete number missing from the map starts a search of the phone's contacts, while
 * `rememberContactName` adds names that are already known.
 */
import { useEffect, useState } from "react";
import { text } from "../../../lib/text";
import { getAllContacts, getContactsPermission } from "../../../platform/contacts";
import { LOCAL_PHONE_LENGTH, normalizeTelecomPhone } from "../../../services/telecom/operators";
import { hapticLight } from "../../../ui/haptics";

/** Never asks for the permission, as the name is only a help. */
async function findContactName(phone: string): Promise<string> {
  if ((await getContactsPermission()) !== "granted") return "";
  const contacts = await getAllContacts();
  const contact = contacts.find(({ phones }) =>
    phones.some((other) => normalizeTelecomPhone(other) === phone),
  );
  return text(contact?.name);
}

/** The name under which the number is saved on this phone, or under which it was entered before. */
export function useTelecomContactName(fieldPhone: string) {
  const [names, setNames] = useState<ReadonlyMap<string, string>>(new Map());
  const phone = normalizeTelecomPhone(fieldPhone);
  // Failed searches aren't stored, so a number without a name is searched again when it is next
  // entered.
  const isUnknown = phone.length === LOCAL_PHONE_LENGTH && !names.has(phone);

  function rememberContactName(namedPhone: string, name: unknown): void {
    const localPhone = normalizeTelecomPhone(namedPhone);
    const known = text(name);
    if (localPhone.length !== LOCAL_PHONE_LENGTH || !known) return;
    setNames((held) => new Map(held).set(localPhone, known));
  }

  // The cleanup discards a search once its number has left the field. It also runs when
  // `rememberContactName` stores a name meanwhile, as `isUnknown` turns false, so a late result
  // can't replace that name.
  useEffect(() => {
    if (!isUnknown) return undefined;
    let isCurrent = true;
    void findContactName(phone)
      .catch(() => "")
      .then((name) => {
        if (!isCurrent || !name) return;
        setNames((held) => new Map(held).set(phone, name));
        hapticLight();
      });
    return () => {
      isCurrent = false;
    };
  }, [phone, isUnknown]);

  return { contactName: names.get(phone) ?? "", rememberContactName };
}
