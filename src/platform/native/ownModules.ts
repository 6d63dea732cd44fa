import { SarvoApkDownloader } from "./apk/SarvoApkDownloader";
import { SarvoOtaRecovery } from "./ota/SarvoOtaRecovery";
import { SarvoLoanSound } from "./SarvoLoanSound";
import { SarvoLyricVideo } from "./SarvoLyricVideo";
import { SarvoMirvalo } from "./SarvoMirvalo";
import { SarvoNumberScanner } from "./SarvoNumberScanner";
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

/** The modules that ordinary phone services can carry; the others need native code and are missing without it. */
export function findOwnModule(name: string): object | null {
  return modules.get(name) ?? null;
}
