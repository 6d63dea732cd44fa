/*
 * Joins the virtual numbers screen to its store: the hook keeps the tab, the chosen service and
 * the searches as local state, while quotes, purchases and orders live in the store that
 * createStudio builds. createStudio hands that one store to the owned numbers, the buying and the
 * watching, so all of them work on the same state. On each render the hook derives the filtered
 * services and grouped countries from the catalog, and its actions pass the selected service on to
 * the store. Codes are watched only while the orders tab is shown and the app is in front.
 */
import { useEffect, useState } from "react";
import { useApp } from "../../../../frame/AppContext";
import { createOwnedStore, useOwnedStore } from "../../../../frame/ownedStore";
import { useAppInFront } from "../../../../frame/useAppInFront";
import { text } from "../../../../lib/text";
import { withRefusal } from "../../../../services/replies";
import { getAccountScope } from "../../../../services/session/accountScope";
import { isActive, type VirtualNumberOrder } from "../order";
import {
  groupCountries,
  matches,
  normalizeCatalog,
  type VirtualNumberCountry,
  type VirtualNumberService,
} from "../services";
import { createNumberBuying } from "./buying";
import { createOwnedNumbers } from "./ownedNumbers";
import { purchaseNotice } from "./openPurchases";
import { EMPTY_STUDIO, type StudioOwner } from "./studioState";
import { createNumberWatching } from "./watching";

export type StudioTab = "create" | "orders";
export type VirtualNumberStudio = ReturnType<typeof useVirtualNumberStudio>;

/** The state and actions of the virtual numbers screen. */
export function useVirtualNumberStudio(catalog: unknown) {
  const { userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  const [tab, setTab] = useState<StudioTab>("create");
  const [serviceId, setServiceId] = useState("");
  const [serviceSearch, setServiceSearch] = useState("");
  const [countrySearch, setCountrySearch] = useState("");

  // The region is part of the key, so the same scope in another region asks for a different store.
  // An empty region counts as "north".
  const owner = `${scope}:${text(userInfo?.region) || "north"}`;
  const [state, studio] = useOwnedStore(owner, () =>
    createStudio({ scope, showOrders: () => setTab("orders") }),
  );
  // Any other tab passes an empty list, which makes the effect clean up and stop the running
  // timers.
  useCodeWatch(studio.watch, tab === "orders" ? state.orders.filter(isActive) : []);
  const { loadOrders } = studio;
  useEffect(() => {
    if (tab === "orders") void loadOrders();
  }, [tab, loadOrders]);

  const services = normalizeCatalog(catalog);
  // An id that is not in the catalog, such as the initial "", falls back to the first service.
  // Only an empty catalog gives null, and then chooseCountry and buy do nothing.
  const selectedService = services.find(({ id }) => id === serviceId) ?? services[0] ?? null;
  const countries = selectedService?.countries ?? [];

  // The notice leaves out open purchases while a purchase is running. The list returned through
  // the spread state stays complete.
  const openPurchases = state.buying ? [] : state.openPurchases;

  return {
    ...state,
    notice: withRefusal(state.refusal, purchaseNotice(openPurchases)),
    tab,
    setTab,
    services,
    selectedService,
    serviceSearch,
    setServiceSearch,
    countrySearch,
    setCountrySearch,
    filteredServices: services.filter(({ title, subtitle, id }) =>
      matches(serviceSearch, title, subtitle, id),
    ),
    countryGroups: groupCountries(
      countries.filter(({ name, id, group }) => matches(countrySearch, name, id, group)),
    ),
    loadOrders,
    refreshOrder: studio.refreshOrder,
    setActiveOrder: studio.setActiveOrder,
    confirmCancel: studio.confirmCancel,

    chooseService(service: VirtualNumberService): void {
      // A running purchase keeps its service and its quote, so the choice is ignored until it
      // ends.
      if (state.buying) return;
      studio.dropQuote();
      setServiceId(service.id);
      setCountrySearch("");
    },
    chooseCountry(country: VirtualNumberCountry): void {
      if (selectedService) void studio.askPrice(selectedService, country);
    },
    buy(): void {
      if (selectedService) void studio.buy(selectedService);
    },
  };
}

export function createStudio(owner: StudioOwner) {
  const store = createOwnedStore(EMPTY_STUDIO);
  const owned = createOwnedNumbers(store, owner.scope);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    // Starts the refresh of open purchases without waiting for it, so the result of store.open()
    // is returned at once.
    open() {
      void owned.refreshOpenPurchases();
      return store.open();
    },
    loadOrders: owned.loadOrders,
    setActiveOrder: (activeOrder: VirtualNumberOrder) => store.update({ activeOrder }),
    ...createNumberBuying(store, owned, owner),
    ...createNumberWatching(store, owned),
  };
}

/** Checks every number that waits for its code while the list is shown, as several customers may be waiting. */
function useCodeWatch(watch: (id: string) => () => void, awaited: readonly VirtualNumberOrder[]) {
  const isInFront = useAppInFront();
  // The array is new on each render, so as a dependency it would restart every timer each time.
  // The joined string, such as "a b", changes only with the ids or their order. It is split at
  // spaces again below, so an id must not contain one.
  const ids = awaited.map(({ id }) => id).join(" ");
  useEffect(() => {
    // Splitting an empty string would give one empty id, so it has to be ruled out here.
    if (!isInFront || !ids) return undefined;
    const stops = ids.split(" ").map(watch);
    return () => stops.forEach((stop) => stop());
  }, [watch, isInFront, ids]);
}
