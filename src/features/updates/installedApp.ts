import { buildSettings } from "../../platform/buildSettings";
import { installedPackage } from "../../platform/device";

export interface InstalledAppIdentity {
  versionCode: number;
  versionName: string;
  applicationId: string;
}

export function getInstalledAppIdentity(): Readonly<InstalledAppIdentity> {
  return Object.freeze({
    versionCode: Number.parseInt(installedPackage.buildNumber ?? "", 10) || 1,
    versionName: installedPackage.version || "1.0.0",
    applicationId: installedPackage.applicationId || buildSettings.applicationId,
  });
}
