import type { FetchedUpdate } from "../../updatesEngineTypes";
import { engine, fetchedUpdateId, selectUpdate } from "./engine";
import { SarvoOtaRecovery } from "./SarvoOtaRecovery";
import { mustFetchLater } from "./startScripts";

/** Downloads the update, which the source has been told to offer, with headers of its own. */
export async function fetchUpdate(updateId: string): Promise<FetchedUpdate> {
  if (!engine || mustFetchLater()) return { isNew: false };
  // With the headers of the running scripts the engine refuses older ones, with any others it takes them.
  selectUpdate(fetchedUpdateId);
  const offer = await engine.checkForUpdateAsync();
  if (!offer.isAvailable) return { isNew: false };
  // The engine keeps the headers of the first download for good: under those of another update it could never start.
  if (offer.manifest.id !== updateId) throw new Error("The source offers another update.");

  selectUpdate(updateId);
  const download = engine.fetchUpdateAsync();
  // The engine begins its calls in turn: when it answers this one, the download has taken its headers. Should the app end
  // before all has come, the next start finds the scripts that ran so far.
  const begun = engine.getExtraParamsAsync().finally(() => selectUpdate(fetchedUpdateId));
  const [{ isNew, manifest }] = await Promise.all([download, begun]);

  // Who puts the restart off has the update at the next start.
  if (isNew && manifest?.id === updateId) await SarvoOtaRecovery.stageActivationAsync(updateId);
  return { isNew, manifest: manifest as FetchedUpdate["manifest"] };
}
