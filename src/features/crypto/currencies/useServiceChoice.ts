import { useState } from "react";
import type { CryptoService } from "../wallet/records";
import { isSameService, preferredCryptoService } from "./serviceOrder";

/** The chosen pair as long as it is offered, else the preferred one. */
export function useServiceChoice(services: readonly CryptoService[]) {
  const [chosen, choose] = useState<CryptoService | null>(null);
  const selected =
    services.find((service) => isSameService(service, chosen)) ?? preferredCryptoService(services);
  // Also what nobody has chosen stays selected when another list comes: an address may have been typed for it.
  if (!isSameService(selected, chosen)) choose(selected);
  return [selected, choose] as const;
}
