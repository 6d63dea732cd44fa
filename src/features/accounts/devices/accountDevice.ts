/*
 * Turns the server's untyped device list into AccountDevice records for display. readDevices drops
 * entries that aren't records and reads the rest field by field, keeping the raw id for requests
 * beside a text key.
 */
import { firstText, text } from "../../../lib/text";
import { asList, isRecord } from "../../../lib/values";

/** One phone of the account, as the server knows it. */
export interface AccountDevice {
  id: unknown;
  key: string;
  name: string;
  status: string;
  isCurrent: boolean;
  /** When it was last used, as the server wrote it. */
  seenAt: string;
}

const STATUS_LABELS = new Map([
  ["approved", "معتمد"],
  ["pending", "بانتظار الموافقة"],
  ["rejected", "مرفوض"],
  ["revoked", "تم إلغاء اعتماده"],
]);

/**
 * A status without a label here is shown as the server sent it.
 */
export const statusLabel = (status: string): string => STATUS_LABELS.get(status) ?? status;

export function readDevices(value: unknown): AccountDevice[] {
  return asList(value)
    .filter(isRecord)
    .map((device) => ({
      id: device.id,
      key: text(device.id),
      name: text(device.deviceName),
      status: text(device.status),
      isCurrent: device.current === true,
      seenAt: shortTime(firstText(device.lastSeen, device.approvedAt, device.createdAt)),
    }));
}

/**
 * "2030-01-02T03:04:05Z" becomes "2030-01-02 03:04", with no time zone conversion. An empty time
 * gives the dash.
 */
function shortTime(time: string): string {
  return time.replace("T", " ").replace("Z", "").slice(0, 16) || "—";
}
