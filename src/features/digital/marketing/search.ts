import { oncePerObject } from "../../../lib/oncePerObject";
import { foldArabic } from "../foldArabic";
import type { SmmCategory, SmmService } from "./catalog";

export { foldArabic as normalizeSmmSearch } from "../foldArabic";

/** Thousands of services are searched at every letter, so each is folded only once. */
const foldedWords = oncePerObject(({ name, description }: SmmService) =>
  foldArabic(`${name} ${description}`),
);

export function searchServices(category: SmmCategory | null, searchText: string): readonly SmmService[] {
  const services = category?.services ?? [];
  const wanted = foldArabic(searchText);
  return wanted ? services.filter((service) => foldedWords(service).includes(wanted)) : services;
}
