import { text } from "../../../lib/text";
import { ownValue } from "../../../lib/values";

const BROKEN_FILE = "ملف التحديث غير مكتمل أو تالف. أعد تنزيله من البداية.";
const WAITS_FOR_NETWORK = "التنزيل ينتظر توفر اتصال مناسب بالشبكة.";
const SERVER_FAILED = "تعذر تنزيل ملف التحديث من الخادم. حاول مرة أخرى.";
const NOT_SAVED = "تعذر حفظ ملف التحديث على الجهاز.";

const VALIDATION_TEXTS = {
  package_mismatch: "ملف التحديث لا يخص نسخة Sarvo المثبتة على هذا الجهاز.",
  signature_mismatch:
    "لم يثبت تطابق توقيع التحديث مع التطبيق المثبت. لن يُسمح بتثبيته؛ شارك تفاصيل التحديث مع الدعم.",
  archive_signature_unreadable:
    "تعذر قراءة شهادة ملف التحديث على هذا الجهاز. أعد تنزيله؛ لم يُثبت اختلاف التوقيع.",
  installed_signature_unreadable:
    "تعذر قراءة شهادة التطبيق المثبت. أعد تشغيل التطبيق وشارك تفاصيل التحديث مع الدعم.",
  version_not_newer: "ملف التحديث ليس أحدث من النسخة المثبتة.",
  apk_unreadable: BROKEN_FILE,
  apk_incomplete: BROKEN_FILE,
  apk_file_missing: BROKEN_FILE,
  installed_package_unreadable: "تعذر التحقق من نسخة التطبيق الحالية.",
};

const DOWNLOAD_TEXTS = {
  insufficient_space: "المساحة المتاحة غير كافية لتنزيل التحديث.",
  waiting_for_network: WAITS_FOR_NETWORK,
  queued_for_wifi: WAITS_FOR_NETWORK,
  cannot_resume: "تعذر استكمال التنزيل السابق. أعد التنزيل من البداية.",
  too_many_redirects: SERVER_FAILED,
  unhandled_http_code: SERVER_FAILED,
  http_data_error: SERVER_FAILED,
  file_error: NOT_SAVED,
  device_not_found: NOT_SAVED,
};

const INSTALLER_TEXTS = {
  apk_installer_unavailable: "لم يعثر النظام على مثبت APK متاح.",
  download_content_uri_missing: "تعذر مشاركة ملف التحديث مع مثبت Android.",
  download_not_completed: "ملف التحديث لم يكتمل بعد.",
};

const describer = (texts: Readonly<Record<string, string>>, otherwise: string) => (code?: unknown) =>
  ownValue(texts, text(code)) ?? otherwise;

/** Why the downloaded file may not be installed. */
export const describeApkValidationFailure = describer(
  VALIDATION_TEXTS,
  "تعذر التحقق من سلامة ملف التحديث. أعد تنزيله وحاول مرة أخرى.",
);

/** Why the download failed. */
export const describeDownloadManagerFailure = describer(
  DOWNLOAD_TEXTS,
  "تعذر إكمال تنزيل التحديث. اضغط لإعادة المحاولة.",
);

/** Why Android's installer didn't open. */
export const describeInstallerFailure = describer(INSTALLER_TEXTS, "تعذر فتح مثبت Android.");
