/*
 * Reads the phone's contacts and reduces each one to an id, a name and phone numbers. The picker
 * comes from the older part of expo-contacts, whose fields have other names, so `pickContact`
 * converts its result itself. The permission request and the picker run within
 * `duringOutsideDialog`, as both open a window of the system.
 */
import * as Contacts from "expo-contacts";
import { presentContactPickerAsync } from "expo-contacts/legacy";
import type { DeviceContact } from "./contactTypes";
import type { PermissionStatus } from "./permissions";
import { duringOutsideDialog } from "./outsideDialogs";

export type { DeviceContact } from "./contactTypes";
export type { PermissionStatus } from "./permissions";

/**
 * `as const` keeps the exact fields in the type, from which the parameter of `readContact`
 * follows.
 */
const FIELDS = [Contacts.ContactField.FULL_NAME, Contacts.ContactField.PHONES] as const;

function readContact({ id, fullName, phones }: Contacts.PartialContactDetails<typeof FIELDS>): DeviceContact {
  // An empty list disappears in `flatMap`, so an entry without a number is dropped instead of
  // leaving a gap.
  return { id, name: fullName ?? "", phones: phones.flatMap(({ number }) => number ?? []) };
}

export async function getContactsPermission(): Promise<PermissionStatus> {
  // The template turns Expo's enum value into a plain string.
  return `${(await Contacts.getPermissionsAsync()).status}`;
}

export async function requestContactsPermission(): Promise<PermissionStatus> {
  return `${(await duringOutsideDialog(Contacts.requestPermissionsAsync())).status}`;
}

/**
 * Returns null if the user picked nobody. The newer `Contact.presentPicker` doesn't say that it wants a contact, so
 * Android 14 and later can open the photo picker instead.
 */
export async function pickContact(): Promise<DeviceContact | null> {
  const picked = await duringOutsideDialog(presentContactPickerAsync());
  if (!picked) return null;
  const { id, name, phoneNumbers = [] } = picked;
  return { id, name, phones: phoneNumbers.flatMap(({ number }) => number ?? []) };
}

export async function getAllContacts(): Promise<DeviceContact[]> {
  return (await Contacts.Contact.getAllDetails(FIELDS)).map(readContact);
}
