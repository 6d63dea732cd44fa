import { sandboxSettings } from "../web/sandboxControls";
import { SarvoApkDownloader } from "./SarvoApkDownloader.web";
import { SarvoLoanSound } from "./SarvoLoanSound";
import { SarvoLyricVideo } from "./SarvoLyricVideo.web";
import { SarvoMirvalo } from "./SarvoMirvalo.web";
import { SarvoNumberScanner } from "./SarvoNumberScanner";
import { SarvoOtaRecovery } from "./SarvoOtaRecovery.web";
import { SarvoSecureSession } from "./SarvoSecureSession";

const modules: ReadonlyMap<string, object> = new Map<string, object>([
  ["SarvoSecureSession", SarvoSecureSession],
  ["SarvoLoanSound", SarvoLoanSound],
  ["SarvoMirvalo", SarvoMirvalo],
  ["SarvoNumberScanner", SarvoNumberScanner],
  ["SarvoOtaRecovery", SarvoOtaRecovery],
  ["SarvoApkDownloader", SarvoApkDownloader],
  ["SarvoLyricVideo", SarvoLyricVideo],
]);

/** The browser's stand-ins; each can be switched off to see how the app does without the module. */
export function findOwnModule(name: string): object | null {
  return sandboxSettings().missingModules.includes(name) ? null : (modules.get(name) ?? null);
}
