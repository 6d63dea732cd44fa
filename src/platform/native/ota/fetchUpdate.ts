import type { FetchedUpdate } from "../../updatesEngineTypes";
import { expoUpdatesModule, fetchedUpdateId, selectUpdate } from "./expoUpdatesModule";
import { SarvoOtaRecovery } from "./SarvoOtaRecovery";
import { mustFetchLater } from "./startApp";

/** Downloads the update with request headers of its own. The caller has asked the server to offer this update. */
export async function fetchUpdate(updateId: string): Promise<FetchedUpdate> {
  if (!expoUpdatesModule || mustFetchLater()) return { isNew: false };
  // With the running update's headers, expo-updates refuses an older update. With any others it accepts one.
  selectUpdate(fetchedUpdateId);
  const offer = await expoUpdatesModule.checkForUpdateAsync();
  if (!offer.isAvailable) return { isNew: false };
  // expo-updates keeps the headers of an update's first download. With the headers of another one, it could never
  // start.
  if (offer.manifest.id !== updateId) throw new Error("The source offers another update.");

  selectUpdate(updateId);
  const download = expoUpdatesModule.fetchUpdateAsync();
  // expo-updates begins its calls in order: when it answers this one, the download has read its headers. The running
  // update is selected again at once, so that the next start finds it if the app ends during the download.
  const begun = expoUpdatesModule.getExtraParamsAsync().finally(() => selectUpdate(fetchedUpdateId));
  const [{ isNew, manifest }] = await Promise.all([download, begun]);

  // If the agent postpones the restart, the next start runs the update.
  if (isNew && manifest?.id === updateId) await SarvoOtaRecovery.stageActivationAsync(updateId);
  return { isNew, manifest: manifest as FetchedUpdate["manifest"] };
}
