import { text } from "../../../lib/text";
import { asList, isRecord, type Values } from "../../../lib/values";
import type { SVIconName } from "../../../ui";
import { foldArabic } from "../foldArabic";

export { foldArabic as normalizeSearch } from "../foldArabic";

export interface VirtualNumberCountry {
  /** Two letters, as the server knows the country. */
  id: string;
  name: string;
  flag: string;
  /** "recommended" and "arab" are shown as groups of their own. */
  group: string;
}

export interface VirtualNumberService {
  id: string;
  title: string;
  subtitle: string;
  icon: SVIconName;
  color: string;
  countries: readonly VirtualNumberCountry[];
}

/** The services that can be sold, in their order, out of a list that nobody has checked. */
export function normalizeCatalog(catalog: unknown): VirtualNumberService[] {
  return offered(catalog, "title")
    .map((service) => ({
      id: text(service.id),
      title: text(service.title),
      subtitle: text(service.subtitle),
      icon: (text(service.icon) || "chatbubble-ellipses-outline") as SVIconName,
      color: text(service.color) || "#3B82F6",
      countries: offered(service.countries, "name").map((country) => ({
        id: text(country.id),
        name: text(country.name),
        flag: text(country.flag) || "🌐",
        group: text(country.group) || "other",
      })),
    }))
    .filter(({ countries }) => countries.length > 0);
}

const offered = (entries: unknown, nameField: string): Values[] =>
  asList(entries)
    .filter(isRecord)
    .filter((entry) => text(entry.id) && text(entry[nameField]) && entry.enabled !== false);

/** Whether one of the fields holds what was typed; an empty search finds everything. */
export function matches(query: string, ...fields: unknown[]): boolean {
  const wanted = foldArabic(query);
  return !wanted || fields.some((field) => foldArabic(field).includes(wanted));
}

export interface CountryGroup {
  key: string;
  title: string;
  items: VirtualNumberCountry[];
}

export function groupCountries(countries: readonly VirtualNumberCountry[]): CountryGroup[] {
  const isOther = ({ group }: VirtualNumberCountry) => group !== "recommended" && group !== "arab";
  const inGroup = (key: string) => countries.filter(({ group }) => group === key);
  return [
    { key: "recommended", title: "الأكثر استخدامًا", items: inGroup("recommended") },
    { key: "arab", title: "الدول العربية", items: inGroup("arab") },
    { key: "other", title: "دول أخرى", items: countries.filter(isOther) },
  ].filter(({ items }) => items.length > 0);
}
