/*
 * Starts the native scanner and turns whatever comes of it, be it text, a cancellation, an error
 * code or a thrown error, into one NumberScanResult. launchTelecomCameraOcr is the way in that
 * handles failures; it passes both replies and errors through normalizeLiveScannerOcrResult, so
 * callers get the same shape in every case.
 */
import { toNumber } from "../../../../lib/numbers";
import { firstText, text } from "../../../../lib/text";
import { asRecord } from "../../../../lib/values";
import type { ScannerOptions } from "../../../../platform/native/SarvoNumberScanner";
import { getNativeModule } from "../../../../platform/nativeModules";
import { duringOutsideDialog } from "../../../../platform/outsideDialogs";
import { extractTelecomOcrPhonesFromText, type NumberScanResult } from "./scannedNumbers";

const DEFAULTS: ScannerOptions = {
  timeoutMs: 60_000,
  minStableHits: 2,
  throttleMs: 240,
  title: "ماسح الرقم",
  hint: "ضع الرقم داخل الإطار فقط",
};

const NOT_AVAILABLE = {
  errorCode: "SCANNER_NOT_AVAILABLE",
  message: "ماسح الأرقام المباشر غير متاح على هذا الجهاز",
};

/** Opens the live scanner and returns the native module's reply. */
export async function startSarvoNumberScannerAsync(options: Partial<ScannerOptions> = {}): Promise<unknown> {
  const scanner = getNativeModule("SarvoNumberScanner");
  // Answers like a scan that failed, so a device without the module needs no special handling
  // later.
  if (!scanner?.startScannerAsync) return NOT_AVAILABLE;
  // A 0 or an empty text also falls back to the default, so the time limit can't be switched off
  // this way.
  const scan = scanner.startScannerAsync({
    timeoutMs: options.timeoutMs || DEFAULTS.timeoutMs,
    minStableHits: options.minStableHits || DEFAULTS.minStableHits,
    throttleMs: options.throttleMs || DEFAULTS.throttleMs,
    title: options.title || DEFAULTS.title,
    hint: options.hint || DEFAULTS.hint,
  });
  return duringOutsideDialog(scan);
}

/** Scores all the text that was read. The scanner's own choice only counts if there is no text. */
export function normalizeLiveScannerOcrResult(scannerReply: unknown): NumberScanResult {
  // The reply may be anything, so its fields are read one by one. Its own ok is ignored: the
  // result depends on the numbers found.
  const reply = asRecord(scannerReply);
  const { matches, phone, rawText } = extractTelecomOcrPhonesFromText(firstText(reply.rawText, reply.phone));
  const scanned = {
    matches,
    rawText,
    durationMs: toNumber(reply.durationMs),
    source: "live-scanner",
  } as const;

  // Must come before the check of phone, which holds the best match even when there are several.
  if (matches.length > 1) {
    const message = "تم رصد عدة أرقام داخل الإطار. اختر الرقم الصحيح.";
    return {
      ...scanned,
      ok: false,
      cancelled: false,
      errorCode: "MULTIPLE_PHONES_FOUND",
      message,
      phone: "",
    };
  }
  if (phone) {
    return { ...scanned, ok: true, cancelled: false, errorCode: "", message: "تم استخراج الرقم", phone };
  }
  // Failures and cancellations end up here because they bring no text; their own code and message
  // win over the general ones.
  return {
    ...scanned,
    ok: false,
    cancelled: reply.cancelled === true,
    errorCode: firstText(reply.errorCode, "NO_PHONE_FOUND"),
    message: firstText(reply.message, "لم يتم العثور على رقم واضح"),
    phone: "",
  };
}

/** Lets the camera read a number. Never rejects. */
export async function launchTelecomCameraOcr(options?: Partial<ScannerOptions>): Promise<NumberScanResult> {
  try {
    return normalizeLiveScannerOcrResult(await startSarvoNumberScannerAsync(options));
  } catch (error) {
    // What was thrown may not be an Error, hence the careful reading of its fields.
    const { code, message } = asRecord(error);
    return normalizeLiveScannerOcrResult({
      errorCode: text(code) || "LIVE_SCANNER_FAILED",
      message: text(message) || "تعذر فتح ماسح الرقم المباشر",
    });
  }
}
