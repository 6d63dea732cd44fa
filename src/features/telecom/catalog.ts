import { appEvents } from "../../lib/appEvents";
import { createSingleFlight } from "../../lib/singleFlight";
import { API } from "../../services/api";
import { isCatalog } from "../../services/catalogs/telecomCatalog";
import type { ReplyEnvelope } from "../../services/replies";
import { captureOwner } from "../../services/session/owner";
import { getAuthSessionOwnerEpoch } from "../../services/session/secureSession";

const CATALOG_SCHEMA_VERSION = 2;
const CATALOG_LOADED = "sarvo:telecom:catalog";

export function isReadableCatalog(reply: ReplyEnvelope): boolean {
  return Number(reply.schemaVersion) === CATALOG_SCHEMA_VERSION;
}

export function isCompleteCatalog(reply: ReplyEnvelope): boolean {
  return isReadableCatalog(reply) && isCatalog(reply);
}

/** Calls the listener with every catalogue that any screen loads. Returns the unsubscribe function. */
export function onCatalogLoaded(listener: (catalog: ReplyEnvelope) => void): () => void {
  return appEvents.on(CATALOG_LOADED, listener as (payload: unknown) => void);
}

// The number field and the packages tab load it at the same time.
const singleFlight = createSingleFlight();

/** The packages catalogue. Fetched again, once, if this version can't read the stored copy; not if a reply is lost. */
export function loadTelecomCatalog(force = false): Promise<ReplyEnvelope> {
  const isSameOwner = captureOwner();
  return singleFlight(`${getAuthSessionOwnerEpoch()}:${force}`, async () => {
    let reply = await API.getTelecomCatalog(force);
    if (!force && !reply.network_error && !isReadableCatalog(reply))
      reply = await API.getTelecomCatalog(true);
    if (isSameOwner() && isCompleteCatalog(reply)) appEvents.emit(CATALOG_LOADED, reply);
    return reply;
  });
}
