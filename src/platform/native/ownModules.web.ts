/*
 * Offers the browser the same table of names as the phone version, filled partly with `.web`
 * variants, and lets the sandbox settings hide entries from the lookup.
 */
import { sandboxSettings } from "../web/sandboxControls";
import { SarvoApkDownloader } from "./SarvoApkDownloader.web";
import { SarvoLoanSound } from "./SarvoLoanSound";
import { SarvoLyricVideo } from "./SarvoLyricVideo.web";
import { SarvoMirvalo } from "./SarvoMirvalo.web";
import { SarvoNumberScanner } from "./SarvoNumberScanner";
import { SarvoOtaRecovery } from "./SarvoOtaRecovery.web";
import { SarvoSecureSession } from "./SarvoSecureSession";

const modules = {
  SarvoSecureSession,
  SarvoLoanSound,
  SarvoMirvalo,
  SarvoNumberScanner,
  SarvoOtaRecovery,
  SarvoApkDownloader,
  SarvoLyricVideo,
};

export type OwnModules = typeof modules;

/** The browser's stand-ins. Each can be switched off to see how the app works without the module. */
export function findOwnModule<Name extends keyof OwnModules>(name: Name): OwnModules[Name] | null {
  // The settings are asked at each call, so a module that was handed out earlier stays usable
  // after it is switched off.
  return sandboxSettings().missingModules.includes(name) ? null : modules[name];
}
