import { API } from "../../services/api";
import type { ReplyEnvelope } from "../../services/replies";

const CATALOG_SCHEMA_VERSION = 2;

export function isReadableCatalog(reply: ReplyEnvelope): boolean {
  return Number(reply.schemaVersion) === CATALOG_SCHEMA_VERSION;
}

/** The packages catalogue. A kept copy that this version cannot read is fetched anew, once. */
export async function loadTelecomCatalog(force = false): Promise<ReplyEnvelope> {
  const reply = await API.getTelecomCatalog(force);
  return force || isReadableCatalog(reply) ? reply : API.getTelecomCatalog(true);
}
