/*
 * Gathers the app's native modules in one table, from which both the lookup and its types are
 * derived, so a new entry extends both.
 */
import { SarvoApkDownloader } from "./apk/SarvoApkDownloader";
import { SarvoOtaRecovery } from "./ota/SarvoOtaRecovery";
import { SarvoLoanSound } from "./SarvoLoanSound";
import { SarvoLyricVideo } from "./SarvoLyricVideo";
import { SarvoMirvalo } from "./SarvoMirvalo";
import { SarvoNumberScanner } from "./SarvoNumberScanner";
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

/** Every phone has all of them, as they only use ordinary services. */
export function findOwnModule<Name extends keyof OwnModules>(name: Name): OwnModules[Name] | null {
  // Never null here. The return type leaves room for it, as the browser's version can lack a
  // module.
  return modules[name];
}
