import { useState } from "react";
import type { CryptoService } from "../wallet/records";
import { isSameService, preferredCryptoService } from "./serviceOrder";

/** The preferred pair until there is a choice; a choice that is no longer offered selects none. */
export function useServiceChoice(services: readonly CryptoService[]) {
  const [chosen, choose] = useState<CryptoService | null>(null);
  const selected = chosen
    ? (services.find((service) => isSameService(service, chosen)) ?? null)
    : preferredCryptoService(services);
  // Another pair isn't selected instead, because an address may have been typed for this one.
  if (selected && !chosen) choose(selected);
  return [selected, choose] as const;
}
