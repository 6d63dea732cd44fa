/*
 * Replaces the phone's contacts in the browser by a fixed list. The permission comes from the
 * sandbox settings, and the picker is a dialog with one button for each contact. Neither the
 * picker nor `getAllContacts` checks the permission, so that is up to the caller.
 */
import type { DeviceContact } from "./contactTypes";
import type { PermissionStatus } from "./permissions";
import { openDialog } from "./web/dialog";
import { element } from "./web/elements";
import { requestSandboxPermission, sandboxSettings } from "./web/sandboxControls";

export type { DeviceContact } from "./contactTypes";
export type { PermissionStatus } from "./permissions";

/**
 * The numbers vary in their form: with "+967", "00967" or no country code, with spaces or hyphens,
 * and in Arabic digits. One contact has two numbers and one has none.
 */
const CONTACTS: DeviceContact[] = [
  { id: "1", name: "أحمد الحداد", phones: ["+967 771 234 567"] },
  { id: "2", name: "سارة القاسمي", phones: ["733 456 789", "00967 711 222 333"] },
  { id: "3", name: "بقالة النور", phones: ["770-555-108"] },
  { id: "4", name: "عبد الرحمن محمد عبد الله الصنعاني", phones: ["٧٧٨٩٠٠١٢٣"] },
  { id: "5", name: "مكتب الرياض", phones: ["+966 50 123 4567"] },
  { id: "6", name: "بلا رقم", phones: [] },
];

export async function getContactsPermission(): Promise<PermissionStatus> {
  return sandboxSettings().contactsPermission;
}

export async function requestContactsPermission(): Promise<PermissionStatus> {
  return requestSandboxPermission("contactsPermission");
}

/** Returns null if the user picked nobody. */
export function pickContact(): Promise<DeviceContact | null> {
  return new Promise((resolve) => {
    // A row isn't one of the dialog's own buttons, so it closes the dialog itself. `close` is
    // assigned further down, but before a row can be pressed.
    const choose = (contact: DeviceContact | null) => {
      close();
      resolve(contact);
    };
    const rows = CONTACTS.map((contact) => {
      // Without `ltr`, the groups of a number could change places in Arabic text.
      const phone = element("span", { dir: "ltr", textContent: contact.phones[0] ?? "" });
      const name = element("span", { textContent: contact.name });
      return element("button", { type: "button", onclick: () => choose(contact) }, [name, phone]);
    });
    const close = openDialog({
      testId: "contact-picker",
      title: "جهات الاتصال",
      content: [element("div", { className: "list" }, rows)],
      buttons: [{ text: "إلغاء", style: "cancel", onPress: () => resolve(null) }],
      // Without this, a dismissed dialog would leave the caller waiting.
      onDismiss: () => resolve(null),
    });
  });
}

export async function getAllContacts(): Promise<DeviceContact[]> {
  // This is the shared array itself, so a caller must not change it.
  return CONTACTS;
}
