/*
 * Shows which version is installed, lets the agent start a check for updates, and offers a
 * technical report. The panel subscribes to two separate stores, one for over-the-air updates and
 * one for the manual check, and draws itself again when either changes. It passes the over-the-air
 * snapshot on to the report, which adds the APK diagnostics and turns everything into one text to
 * read or copy.
 */
import { useState, useSyncExternalStore } from "react";
import { StyleSheet } from "react-native";
import { bidiLtr } from "../../lib/display";
import { writeClipboard } from "../../platform/clipboard";
import { SV_SIZE, SV_SPACE, SVButton, SVLabelledValue, SVPressable, SVSurface, SVText } from "../../ui";
import { manualUpdateState } from "./manual/manualUpdate";
import { getInstalledAppIdentity } from "./installedApp";
import { otaController, otaUpdates } from "./ota/ota";
import type { OtaControllerSnapshot } from "./ota/otaControllerTypes";
import { useAutoUpdateState } from "./useAutoUpdateState";

/**
 * Partial on purpose of display: a status without an entry gives undefined, and the panel then
 * leaves the line out.
 */
const OTA_TEXTS: Partial<Record<OtaControllerSnapshot["status"], string>> = {
  downloading: "جارٍ تنزيل التحديث",
  ready: "التحديث جاهز للتطبيق",
  deferred: "سيُطبّق التحديث عند دخولك مجددًا",
  applying: "جارٍ تطبيق التحديث",
  "apk-required": "يتطلب التحديث إصدار تطبيق جديدًا",
};

/** The installed version, the check for newer ones, and details of both for support. */
export default function UpdateStatusPanel() {
  // React compares snapshots by identity, so both stores must return the same object until
  // something has changed. A fresh object on each call would make the panel render endlessly.
  const ota = useSyncExternalStore(otaController.subscribe, otaController.snapshot);
  const manual = useSyncExternalStore(manualUpdateState.subscribe, manualUpdateState.snapshot);
  const { versionName, versionCode, applicationId } = getInstalledAppIdentity();
  const otaText = OTA_TEXTS[ota.status];
  return (
    <SVSurface bordered style={styles.card}>
      <SVText type="section">حول التطبيق</SVText>
      <SVLabelledValue
        label="الإصدار المثبت"
        value={bidiLtr(`${versionName} (${versionCode})`)}
        inRow
        selectable
        style={styles.version}
      />
      {applicationId.endsWith(".dev") && (
        <SVText type="meta" color="textMuted">
          نسخة التطوير
        </SVText>
      )}
      {otaText && <SVText color="textMuted">{otaText}</SVText>}
      <SVButton
        variant="secondary"
        compact
        icon="refresh-outline"
        title="فحص التحديثات"
        loading={manual.status === "checking"}
        onPress={() => void manualUpdateState.run()}
      />
      {manual.message ? (
        <SVText type="label" aria-live="polite">
          {manual.message}
        </SVText>
      ) : null}
      <UpdateReport ota={ota} />
    </SVSurface>
  );
}

/** Details for support, which the agent can read and copy. */
function UpdateReport({ ota }: { ota: OtaControllerSnapshot }) {
  // Null while there is no APK state or it carries no diagnostics.
  const apk = useAutoUpdateState()?.apkDiagnostics ?? null;
  const [isOpen, setOpen] = useState(false);
  // Lives outside the folding part, so the result of the last copy is still there after the
  // details are closed and opened again.
  const [feedback, setFeedback] = useState("");

  const installed = getInstalledAppIdentity();
  // JSON leaves out keys whose value is undefined. The `?? null` on `candidateId` and `apk` keeps
  // both keys in the report, so a missing candidate reads as null instead of vanishing.
  const report = JSON.stringify(
    {
      version: installed.versionName,
      build: installed.versionCode,
      otaEnabled: otaUpdates.isEnabled,
      runtime: otaUpdates.runtimeVersion,
      source: otaUpdates.isEmbeddedLaunch ? "embedded" : "ota",
      updateId: otaUpdates.updateId,
      status: ota.status,
      phase: ota.phase,
      reason: ota.lastReason,
      lastAttempt: ota.lastAttempt,
      nextCheckAt: ota.nextCheckAt,
      failures: ota.failures,
      candidateId: ota.pointer?.updateId ?? null,
      apk,
    },
    null,
    2,
  );
  // Copies the report of the latest render, the same text that is on screen. Success and failure
  // each have a handler, so the promise does not reject unhandled when the clipboard refuses.
  const copy = () =>
    writeClipboard(report).then(
      () => setFeedback("نُسخت تفاصيل التحديث"),
      () => setFeedback("تعذر النسخ. حاول مجددًا."),
    );

  return (
    <>
      <SVPressable style={styles.link} aria-expanded={isOpen} onPress={() => setOpen(!isOpen)}>
        <SVText color="primary">تفاصيل التحديث</SVText>
      </SVPressable>
      {isOpen && (
        <>
          <SVText type="meta" ltr align="left" selectable>
            {report}
          </SVText>
          <SVPressable style={styles.link} onPress={copy}>
            <SVText color="primary">نسخ تفاصيل التحديث</SVText>
          </SVPressable>
          {feedback ? (
            <SVText type="label" aria-live="polite">
              {feedback}
            </SVText>
          ) : null}
        </>
      )}
    </>
  );
}

/**
 * Text links are lower than a finger needs, so `link` raises them to the touch size.
 */
const styles = StyleSheet.create({
  card: { padding: SV_SPACE[4], gap: SV_SPACE[2] },
  version: { minHeight: SV_SIZE.touch },
  link: { minHeight: SV_SIZE.touch, justifyContent: "center" },
});
