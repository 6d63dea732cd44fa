import { shortTime } from "../../../../lib/dates";
import { text } from "../../../../lib/text";
import { asList } from "../../../../lib/values";
import { openPaidOrders } from "../../../../services/paidAttempts";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { VirtualNumberCountry, VirtualNumberService } from "../services";

/** A number that was ordered, and may or may not have been bought: its answer was lost. */
export interface OpenPurchase {
  serviceId: string;
  countryId: string;
  /** When it was sent, in epoch ms. */
  at: number;
}

const KIND = "virtual-number";

/** What `payOnce` calls the same order. */
export const purchaseOf = (service: VirtualNumberService, country: VirtualNumberCountry) => [
  KIND,
  service.id,
  country.id,
];

export async function readOpenPurchases(scope: AccountScope): Promise<OpenPurchase[]> {
  return (await openPaidOrders(scope)).flatMap(({ order, at }) => {
    const [kind, serviceId, countryId] = asList(order);
    return kind === KIND ? [{ serviceId: text(serviceId), countryId: text(countryId), at }] : [];
  });
}

/** Which numbers are open and how to come by them; empty when there is none. */
export function purchaseNotice(
  open: readonly OpenPurchase[],
  services: readonly VirtualNumberService[],
): string {
  const names = open.flatMap(({ serviceId, countryId, at }) => {
    const service = services.find(({ id }) => id === serviceId);
    const country = service?.countries.find(({ id }) => id === countryId);
    return service && country ? [`رقم ${service.title} من ${country.name} (${shortTime(at)})`] : [];
  });
  if (!names.length) return "";
  return `لم يتأكد شراء ${names.join("، و")}. للمتابعة اختر الخدمة والدولة نفسيهما واضغط «شراء الرقم»، ولن يُخصم الثمن مرتين.`;
}
