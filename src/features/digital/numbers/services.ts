import { text } from "../../../lib/text";
import { asList, isRecord, type Values } from "../../../lib/values";
import type { SVIconName } from "../../../ui";
import { foldArabic } from "../foldArabic";

export { foldArabic as normalizeSearch } from "../foldArabic";

export interface VirtualNumberCountry {
  /** The two letters by which the server identifies the country. */
  id: string;
  name: string;
  flag: string;
  /** "recommended" or "arab"; any other is shown under "دول أخرى". */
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

/** Returns the services that can be sold, in their order, from an unchecked list. */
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

/** Whether one of the fields contains the searched text. An empty search matches everything. */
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
