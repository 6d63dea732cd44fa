import { bidiLtr } from "../../../lib/display";
import { text } from "../../../lib/text";
import type { SVIconName } from "../../../ui";
import type { AutoUpdateState } from "./autoUpdateState";
import { LEAVING_TEXT } from "./downloadStatus";

export type UpdateAction = "start" | "install" | "reset";

interface UpdateBarContent {
  /** Null while the installer is being opened. A spinner is shown instead. */
  icon: SVIconName | null;
  title: string;
  subtitle: string;
  actionWord: string;
  /** The action of a press, or null if a press does nothing. */
  action: UpdateAction | null;
}

/** Codes of an invalid file. All others are failed downloads. */
const BAD_FILE = /^(apk|archive|installed|signature|package|version)_/;

export function describeUpdateBar(state: Partial<AutoUpdateState>, percent: number): UpdateBarContent {
  if (state.installBusy) {
    const waiting = { title: "جارٍ فتح التثبيت", subtitle: "انتظر لحظة...", actionWord: "فتح..." };
    return { icon: null, action: null, ...waiting };
  }
  const content = contentOf(state, percent);
  const message = text(state.statusMessage) || content.subtitle;
  const lines = state.downloadState === "downloading" ? [message, LEAVING_TEXT] : [message];
  return { ...content, subtitle: [...new Set(lines)].join("\n") };
}

function contentOf(
  { downloadState, apkDiagnostics }: Partial<AutoUpdateState>,
  percent: number,
): UpdateBarContent {
  const share = bidiLtr(`${percent}%`);
  switch (downloadState) {
    case "completed":
      return {
        icon: "phone-portrait-outline",
        title: "تم تنزيل التحديث",
        subtitle: "اضغط للتثبيت الآن",
        actionWord: "تثبيت",
        action: "install",
      };
    case "downloading":
      return {
        icon: "cloud-done-outline",
        title: `جاري تنزيل التحديث ${share}`,
        subtitle: LEAVING_TEXT,
        actionWord: "",
        action: null,
      };
    case "paused":
      return {
        icon: "cloud-download-outline",
        title: `التنزيل بانتظار الشبكة ${share}`,
        subtitle: "سيستكمل تلقائيًا عند توفر الشبكة",
        actionWord: "بدء",
        action: "start",
      };
    case "error":
      return {
        icon: "refresh-circle-outline",
        title: BAD_FILE.test(apkDiagnostics?.code ?? "") ? "تعذر التحقق من التحديث" : "تعذر تنزيل التحديث",
        subtitle: "اضغط لإعادة المحاولة",
        actionWord: "بدء",
        action: "start",
      };
    default:
      return {
        icon: "cloud-download-outline",
        title: "تحديث جديد متاح",
        subtitle: "اضغط للتنزيل",
        actionWord: "بدء",
        action: "start",
      };
  }
}
