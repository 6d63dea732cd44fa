import { useState } from "react";
import type { CryptoService } from "../wallet/records";
import { isSameService, preferredCryptoService } from "./serviceOrder";

/** The chosen currency and network; at first, the preferred ones. Null if the choice is no longer offered. */
export function useServiceChoice(services: readonly CryptoService[]) {
  const [chosen, choose] = useState<CryptoService | null>(null);
  const selected = chosen
    ? (services.find((service) => isSameService(service, chosen)) ?? null)
    : preferredCryptoService(services);
  // The preferred service is kept like a chosen one: a refreshed list must not change it under a typed address.
  if (selected && !chosen) choose(selected);
  return [selected, choose] as const;
}
