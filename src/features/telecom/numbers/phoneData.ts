import {
  detectNetworkFromPhone,
  LOCAL_PHONE_LENGTH,
  normalizeTelecomPhone,
  type NetworkKey,
} from "../../../services/telecom/operators";

/** The digits entered so far, and the operator of their prefix. */
export interface PhoneData {
  phone: string;
  network: NetworkKey | null;
}

export function phoneDataOf(source: unknown): PhoneData {
  const phone = normalizeTelecomPhone(source);
  return { phone, network: detectNetworkFromPhone(phone) };
}

export function isComplete({ phone, network }: PhoneData): boolean {
  return phone.length === LOCAL_PHONE_LENGTH && network !== null;
}
