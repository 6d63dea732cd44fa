import { firstText, text } from "../../../lib/text";
import { asList, asRecord } from "../../../lib/values";
import { foldTogether } from "./foldText";
import { normalizeOfferId } from "./packageCatalog";

/** What a line can do, read from its query. */
export interface LineTechProfile {
  hasVolte: boolean;
  has4g: boolean;
  has3g: boolean;
  hasAny: boolean;
  /** As in "volte+4g"; "unknown" when nothing is known. */
  key: string;
}

export type PackageTech = "volte" | "4g" | "3g" | "4g_volte" | "shared";

const VOLTE_OFFERS = ["A101045", "A101049", "A101048", "A101051", "A101063"];
const OFFER_4G = "A115887147";
const OFFER_3G = "A300068";
/** The operator's code of its 4G offers in the offer field `IT`. */
const OFFER_TYPE_4G = 5;

const includesAny = (source: string, words: readonly string[]) => words.some((word) => source.includes(word));

/** This function and the next two expect a text in lower case or in folded form. */
export const textHasVolte = (source: string) => includesAny(source, ["volte", "فولتي"]);
export const textHas4g = (source: string) => includesAny(source, ["4g", "4 جي", "4جي", "فورجي"]);
export const textHas3g = (source: string) => includesAny(source, ["3g", "3 جي", "3جي", "ثري"]);

/** The technology that a short text names: "volte", "4g", "3g", "shared", "none", or the text itself. */
export function normalizeTechToken(value: unknown): string {
  const token = text(value).toLowerCase();
  if (["", "empty", "null", "undefined"].includes(token)) return "none";
  if (textHasVolte(token)) return "volte";
  if (textHas4g(token)) return "4g";
  if (textHas3g(token)) return "3g";
  return ["all", "shared", "common", "عام", "مشترك"].includes(token) ? "shared" : token;
}

function offerTechs(value: unknown): string[] {
  const offer = asRecord(value);
  const words = foldTogether(offer.offer_name, offer.name, offer.details, offer.offer_id, offer.IT);
  const id = normalizeOfferId(firstText(offer.offer_id, offer.offerId));
  const namesVolte = textHasVolte(words);
  const techs: string[] = [];
  if (namesVolte || VOLTE_OFFERS.includes(id)) techs.push("volte");
  if (textHas4g(words) || id === OFFER_4G || (Number(offer.IT) === OFFER_TYPE_4G && !namesVolte))
    techs.push("4g");
  if (textHas3g(words) || id === OFFER_3G) techs.push("3g");
  return techs;
}

export function detectLineTechProfile(
  query?: { techBadges?: unknown; data?: unknown } | null,
): LineTechProfile {
  const badges = asList(query?.techBadges).map(normalizeTechToken);
  const offers = asList(asRecord(query?.data).CurrentOffers).flatMap(offerTechs);
  const techs = new Set([...badges, ...offers]);
  const present = ["volte", "4g", "3g"].filter((tech) => techs.has(tech));
  return {
    hasVolte: techs.has("volte"),
    has4g: techs.has("4g"),
    has3g: techs.has("3g"),
    hasAny: present.length > 0,
    key: present.join("+") || "unknown",
  };
}

/** The technologies of the packages that the line can use; empty when nothing is known about it. */
export function resolveAllowedPackageTechs({ hasVolte, has4g, has3g }: LineTechProfile): Set<PackageTech> {
  const allowed = new Set<PackageTech>();
  if (hasVolte && has4g && has3g) allowed.add("shared");
  if (has3g) allowed.add("3g");
  if (has4g) allowed.add("4g").add("4g_volte");
  if (hasVolte) allowed.add("volte").add("4g_volte");
  return allowed;
}
