import type { FetchedUpdate } from "../../updatesEngineTypes";
import { engine, fetchedUpdateId, holdHeadersOf } from "./engine";
import { SarvoOtaRecovery } from "./SarvoOtaRecovery";
import { isLeftBehind } from "./startScripts";

/** Downloads the update, which the source has been told to offer, with headers of its own. */
export async function fetchUpdate(updateId: string): Promise<FetchedUpdate> {
  if (!engine || isLeftBehind(updateId)) return { isNew: false };
  // With the headers of the running scripts the engine refuses older ones, with any others it takes them.
  holdHeadersOf(fetchedUpdateId);
  const { isAvailable } = await engine.checkForUpdateAsync();
  if (!isAvailable) return { isNew: false };

  holdHeadersOf(updateId);
  const download = engine.fetchUpdateAsync();
  // The engine begins its calls in turn: when it answers this one, the download has taken its headers. Should the app end
  // before all has come, the next start finds the scripts that ran so far.
  const begun = engine.getExtraParamsAsync().finally(() => holdHeadersOf(fetchedUpdateId));
  const [{ isNew, manifest }] = await Promise.all([download, begun]);

  // Who puts the restart off has the update at the next start.
  if (isNew && manifest?.id === updateId) await SarvoOtaRecovery.stageActivationAsync(updateId);
  return { isNew, manifest: manifest as FetchedUpdate["manifest"] };
}
