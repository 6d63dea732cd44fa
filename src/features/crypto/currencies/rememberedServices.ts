import { createSingleFlight } from "../../../lib/singleFlight";
import type { ServiceKind } from "../wallet/queries";
import type { CryptoService } from "../wallet/records";
import { sortCryptoServices } from "./serviceOrder";

/** The last list of each kind, so that the deposit and the send screen open with one. */

const KINDS: readonly ServiceKind[] = ["deposit", "send"];

const remembered: Record<ServiceKind, readonly CryptoService[]> = { deposit: [], send: [] };
const singleFlight = createSingleFlight();

export function rememberCryptoServices(
  kind: ServiceKind,
  services: readonly CryptoService[] = [],
): readonly CryptoService[] {
  remembered[kind] = Object.freeze(sortCryptoServices(services));
  return remembered[kind];
}

export function peekCryptoServices(kind: ServiceKind): readonly CryptoService[] {
  return remembered[kind];
}

/** Loads the lists that are missing. Never fails. */
export function warmCryptoServiceCatalogs(
  load: (kind: ServiceKind) => Promise<readonly CryptoService[]>,
): Promise<void> {
  return singleFlight("warm-up", async () => {
    const missing = KINDS.filter((kind) => remembered[kind].length === 0);
    await Promise.allSettled(missing.map(async (kind) => rememberCryptoServices(kind, await load(kind))));
  });
}
