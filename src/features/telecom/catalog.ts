import { createSingleFlight } from "../../lib/singleFlight";
import { API } from "../../services/api";
import type { ReplyEnvelope } from "../../services/replies";
import { getAuthSessionOwnerEpoch } from "../../services/session/secureSession";

const CATALOG_SCHEMA_VERSION = 2;

export function isReadableCatalog(reply: ReplyEnvelope): boolean {
  return Number(reply.schemaVersion) === CATALOG_SCHEMA_VERSION;
}

// The number field and the packages tab ask at the same moment.
const singleFlight = createSingleFlight();

/** The packages catalogue. A kept copy that this version cannot read is fetched anew, once. */
export function loadTelecomCatalog(force = false): Promise<ReplyEnvelope> {
  return singleFlight(`${getAuthSessionOwnerEpoch()}:${force}`, async () => {
    const reply = await API.getTelecomCatalog(force);
    return force || isReadableCatalog(reply) ? reply : API.getTelecomCatalog(true);
  });
}
