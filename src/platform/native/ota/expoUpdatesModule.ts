import { nativeBuildVersion } from "expo-application";
import { requireOptionalNativeModule } from "expo";
import type * as ExpoUpdates from "expo-updates";

/** expo-updates, or null if the build lacks it: a plain import would then fail before any screen could say so. */
export const expoUpdatesModule: typeof ExpoUpdates | null = requireOptionalNativeModule("ExpoUpdates")
  ? // eslint-disable-next-line @typescript-eslint/no-require-imports
    require("expo-updates")
  : null;

/** expo-updates found no update for the selected request headers, and started the APK's own bundle. */
export const isEmergencyLaunch = Boolean(expoUpdatesModule?.isEnabled && expoUpdatesModule.isEmergencyLaunch);

/** The id of the running update, or null if the APK's own bundle runs. */
export const fetchedUpdateId =
  expoUpdatesModule?.isEnabled && !expoUpdatesModule.isEmbeddedLaunch && !isEmergencyLaunch
    ? expoUpdatesModule.updateId
    : null;

/**
 * Selects what expo-updates starts next. It only starts an update that was downloaded with the present request headers,
 * so each update has its own value in a header of ours. Null selects the APK's own bundle. The header's name contains
 * the APK's version code, so that a newer APK ignores what an older one selected.
 */
export function selectUpdate(updateId: string | null): void {
  if (!expoUpdatesModule?.isEnabled) return;
  expoUpdatesModule.setUpdateRequestHeadersOverride(
    updateId === null ? null : { [`sarvo-scripts-${nativeBuildVersion}`]: updateId },
  );
}
