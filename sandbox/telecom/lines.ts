import type { Network } from "./networks";
import { findPackage, type Package } from "./packages";

/**
 * The operator's data about a line. Its last digit chooses them: 1 can't be read, 7 owes a loan, 0 is a postpaid line.
 */
export function readLine(phone: string, network: Network) {
  if (phone.endsWith("1")) return null;
  return network === "yemen4g" ? homeLine() : mobileLine(phone);
}

export function loanOf(phone: string): number {
  return phone.endsWith("7") ? 300 : 0;
}

function mobileLine(phone: string) {
  const loan = loanOf(phone);
  const isBilled = phone.endsWith("0");
  return {
    accountType: isBilled ? "postpaid" : "prepaid",
    techBadges: loan ? ["4G", "VoLTE"] : ["3G", "4G", "VoLTE"],
    data: {
      Credit: "1,250.5",
      LoanStatus: loan ? 1 : 0,
      LoanAmount: loan,
      CurrentOffers: (isBilled ? ["APP1012"] : ["A4V1024", "A4G1003"]).flatMap((offerId) => {
        const active = findPackage("ym", offerId);
        return active ? [currentOffer(active)] : [];
      }),
    },
  };
}

function homeLine() {
  return {
    accountType: "unknown",
    techBadges: ["4G"],
    data: {
      providerNetwork: "yemen4g",
      PackageName: "باقة انترنت 60 جيجا",
      Remain: "35.2 GB",
      CallBal: 1500,
      ExpDate: dayFromNow(18),
      CurrentOffers: [],
    },
  };
}

function currentOffer({ offerId, name, providerAmount }: Package) {
  return {
    offer_id: offerId,
    offer_name: name,
    IT: 5,
    amount: providerAmount,
    price_unite: providerAmount,
    eff_date: `${dayFromNow(-12)} 09:30:00`,
    exp_date: `${dayFromNow(18)} 09:30:00`,
  };
}

function dayFromNow(days: number): string {
  return new Date(Date.now() + days * 24 * 60 * 60 * 1000).toISOString().slice(0, 10);
}
