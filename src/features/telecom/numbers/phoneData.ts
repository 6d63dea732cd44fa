import {
  detectNetworkFromPhone,
  LOCAL_PHONE_LENGTH,
  normalizeTelecomPhone,
  type NetworkKey,
} from "../../../services/telecom/operators";

/** The customer's number as far as it is entered, and the operator that its prefix names. */
export interface PhoneData {
  phone: string;
  network: NetworkKey | null;
}

export const NO_PHONE: PhoneData = { phone: "", network: null };

export function phoneDataOf(source: unknown): PhoneData {
  const phone = normalizeTelecomPhone(source);
  return { phone, network: detectNetworkFromPhone(phone) };
}

export function isComplete({ phone, network }: PhoneData): boolean {
  return phone.length === LOCAL_PHONE_LENGTH && network !== null;
}
