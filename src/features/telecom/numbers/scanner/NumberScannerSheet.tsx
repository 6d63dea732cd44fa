/*
 * Shows a modal for as long as the shared openScan store holds a scan, and reports back through
 * that scan's end function. The permission answer decides what is inside: the camera, which reads
 * until it ends the scan itself, or the request for permission. Closing and unmounting both end
 * the scan as cancelled, so the caller's promise settles either way.
 */
import { useEffect, useSyncExternalStore } from "react";
import { StyleSheet } from "react-native";
import { openScan, type OpenScan } from "../../../../platform/native/SarvoNumberScanner";
import { SV_SPACE, SVButton, SVSafeModal, SVSheetGrip, SVText } from "../../../../ui";
import { CameraPermission } from "./CameraPermission";
import { ScannerCamera } from "./ScannerCamera";
import { useCameraPermission } from "./useCameraPermission";

/** The live number scanner, open while a caller waits for a number. */
export function NumberScannerSheet() {
  const { scan } = useSyncExternalStore(openScan.subscribe, openScan.snapshot);
  return scan && <Scanner scan={scan} />;
}

/**
 * A component of its own, so that the permission is looked up anew for each opening and the
 * cleanup runs when the scan goes away.
 */
function Scanner({ scan }: { scan: OpenScan }) {
  const { answer, request, changeInSettings } = useCameraPermission();
  const close = () => scan.end({ cancelled: true });
  // Locking the app or signing out also unmounts the sheet, and the caller must not wait forever.
  useEffect(() => () => scan.end({ cancelled: true }), [scan]);

  // Until the permission is known, answer is null and neither part is shown, which avoids a flash
  // of the request for those who have already allowed the camera.
  return (
    <SVSafeModal
      label={scan.options.title}
      visible
      onRequestClose={close}
      contentStyle={styles.sheet}
      testID="number-scanner"
    >
      <SVSheetGrip />
      <SVText type="title" role="heading" align="center">
        {scan.options.title}
      </SVText>
      {answer === "granted" ? <ScannerCamera scan={scan} /> : null}
      {answer === "refused" || answer === "refused-for-good" ? (
        <CameraPermission
          isRefusedForGood={answer === "refused-for-good"}
          onRequest={request}
          onOpenSettings={changeInSettings}
        />
      ) : null}
      <SVButton title="إغلاق" variant="secondary" onPress={close} style={styles.close} />
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({
  sheet: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingTop: SV_SPACE[3] },
  close: { marginBottom: SV_SPACE[2] },
});
