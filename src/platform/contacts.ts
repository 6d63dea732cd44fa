import * as Contacts from "expo-contacts";
import type { DeviceContact } from "./contactTypes";
import type { PermissionStatus } from "./permissions";
import { duringOutsideDialog } from "./outsideDialogs";

export type { DeviceContact } from "./contactTypes";
export type { PermissionStatus } from "./permissions";

const FIELDS = [Contacts.ContactField.FULL_NAME, Contacts.ContactField.PHONES] as const;

function readContact({ id, fullName, phones }: Contacts.PartialContactDetails<typeof FIELDS>): DeviceContact {
  return { id, name: fullName ?? "", phones: phones.flatMap(({ number }) => number ?? []) };
}

export async function getContactsPermission(): Promise<PermissionStatus> {
  return `${(await Contacts.getPermissionsAsync()).status}`;
}

export async function requestContactsPermission(): Promise<PermissionStatus> {
  return `${(await duringOutsideDialog(Contacts.requestPermissionsAsync())).status}`;
}

/** Returns null if the user picked nobody. */
export async function pickContact(): Promise<DeviceContact | null> {
  const picked = await duringOutsideDialog(Contacts.Contact.presentPicker());
  return picked ? readContact(await picked.getDetails(FIELDS)) : null;
}

export async function getAllContacts(): Promise<DeviceContact[]> {
  return (await Contacts.Contact.getAllDetails(FIELDS)).map(readContact);
}
