/*
 * Queues picture fetches behind two slots that all callers share. Each fetch takes a slot first
 * and gives it back even if it failed.
 */
import { prepareRemoteMedia, type PreparedMedia } from "../../../files/remoteMedia";
import { createSingleFlight } from "../../../lib/singleFlight";

const MAX_CONCURRENT = 2;

const singleFlight = createSingleFlight();
const waiting: (() => void)[] = [];
let running = 0;

/** Two pictures are fetched at a time, in the order in which they were asked for. Never fails. */
export function prepareCatalogArtwork(address: string): Promise<PreparedMedia[]> {
  return singleFlight(address, async () => {
    await acquireSlot();
    const picture = { url: address, key: address, type: "image" } as const;
    return prepareRemoteMedia([picture], { scope: "digital-catalog" })
      .catch(() => [])
      .finally(releaseSlot);
  });
}

async function acquireSlot(): Promise<void> {
  if (running < MAX_CONCURRENT) running += 1;
  else await new Promise<void>((resolve) => waiting.push(resolve));
}

/**
 * The slot passes straight to the longest waiting fetch, so running stays at 2 and no newcomer
 * gets in between. It falls only when nobody waits.
 */
function releaseSlot(): void {
  const next = waiting.shift();
  if (next) next();
  else running -= 1;
}
