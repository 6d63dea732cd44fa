/*
 * Holds the filter, the open categories and the chosen account type of one phone number. The state
 * carries its number, so a change is noticed while rendering and everything starts afresh.
 */
import { useState } from "react";
import type { PhoneData } from "../numbers/phoneData";
import { isAccountTypeChosen } from "./openPackage";
import type { PackageFilter } from "./packageFilters";

const freshView = (phone: string) => ({
  phone,
  filter: "all" as PackageFilter,
  openIds: new Set<string>() as ReadonlySet<string>,
  chosenType: "prepaid" as "prepaid" | "postpaid",
});

/** The agent's filters for the number. Another number resets them. */
export function usePackageView(phoneData: PhoneData) {
  const { phone } = phoneData;
  const [view, setView] = useState(() => freshView(phone));
  // Setting state while rendering makes React render again at once, so the old number's filters
  // are never shown.
  if (view.phone !== phone) setView(freshView(phone));

  return {
    filter: view.filter,
    openIds: view.openIds,
    /** The account type that the agent chose, if the line can't be queried. */
    chosenType: view.chosenType,
    chooseFilter: (filter: PackageFilter) => {
      const isType = isAccountTypeChosen(phoneData) && (filter === "prepaid" || filter === "postpaid");
      // Spreading false adds nothing, so other filters leave chosenType alone.
      setView((current) => ({ ...current, filter, ...(isType && { chosenType: filter }) }));
    },
    toggleCategory: (id: string) =>
      setView((current) => {
        const openIds = new Set(current.openIds);
        // Deleting returns false for a closed category, which is then opened.
        if (!openIds.delete(id)) openIds.add(id);
        return { ...current, openIds };
      }),
  };
}
