import { nativeBuildVersion } from "expo-application";
import { requireOptionalNativeModule } from "expo";
import type * as ExpoUpdates from "expo-updates";

/** A plain import would stop a build that lacks the engine before any screen could say so. */
export const engine: typeof ExpoUpdates | null = requireOptionalNativeModule("ExpoUpdates")
  ? // eslint-disable-next-line @typescript-eslint/no-require-imports
    require("expo-updates")
  : null;

/** The engine found nothing to run under the headers that hold, and took the package's own scripts. */
export const isEmergencyLaunch = Boolean(engine?.isEnabled && engine.isEmergencyLaunch);

/** The update whose scripts run now; null for the package's own. */
export const fetchedUpdateId =
  engine?.isEnabled && !engine.isEmbeddedLaunch && !isEmergencyLaunch ? engine.updateId : null;

/**
 * Chooses what the engine starts next: it runs only scripts that were fetched with the request headers that hold now, so
 * each update has its own value in a header of ours. Null stands for the package's own scripts. The header is named after
 * the package's number, so that what an older package had chosen counts for nothing in a newer one.
 */
export function selectUpdate(updateId: string | null): void {
  if (!engine?.isEnabled) return;
  engine.setUpdateRequestHeadersOverride(
    updateId === null ? null : { [`sarvo-scripts-${nativeBuildVersion}`]: updateId },
  );
}
