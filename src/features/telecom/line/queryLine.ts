import { firstText } from "../../../lib/text";
import { asList, isRecord } from "../../../lib/values";
import { API } from "../../../services/api";
import { IDLE_QUERY, type TelecomQueryInfo } from "./queryInfo";

/** Asks the operator about a line. Never rejects; anything but a plain success is an error. */
export async function queryLine(phone: string, network: string): Promise<TelecomQueryInfo> {
  const reply = await API.checkTelecomOffer(phone, network).catch(() => null);
  if (Number(reply?.RC) !== 1 || reply?.state !== "success") {
    return { ...IDLE_QUERY, state: "error", phone };
  }
  return {
    state: "success",
    phone,
    data: isRecord(reply.data) ? reply.data : null,
    accountType: firstText(reply.accountType, "unknown"),
    techBadges: asList(reply.techBadges),
  };
}
