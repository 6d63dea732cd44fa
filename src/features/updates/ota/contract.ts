import { buildSettings } from "../../../platform/buildSettings";

/** Determines which updates this build may download. */
export interface OtaContract {
  applicationId: string;
  runtimeVersion: string;
  channel: "production" | "beta" | "dev";
  /** Without a slash at its end. */
  publicBaseUrl: string;
  prefix: string;
  /** The time from a successful check to the next one. */
  localTtlMs: number;
}

export const OTA_CONTRACT: Readonly<OtaContract> = Object.freeze({
  applicationId: buildSettings.applicationId,
  runtimeVersion: buildSettings.runtimeVersion,
  channel: "production",
  publicBaseUrl: buildSettings.contentServerUrl.replace(/\/+$/, ""),
  prefix: "ota/sarvo/android",
  localTtlMs: 6 * 60 * 60 * 1000,
});
