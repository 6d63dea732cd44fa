/*
 * Draws a card for the controller states that have a title, and nothing for the others. The
 * status, the pointer and the message come from the controller's store, while the download
 * progress comes from the hook of the updates engine. The buttons call back into the controller,
 * and the card follows the store's next snapshot.
 */
import { bidiLtr } from "../../../lib/display";
import { useSyncExternalStore } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVSurface, SVText } from "../../../ui";
import { manualUpdateState } from "../manual/manualUpdate";
import { megabytes } from "../apk/downloadStatus";
import { otaController, useOtaUpdates } from "./ota";
import type { OtaControllerSnapshot } from "./otaControllerTypes";

/**
 * A status without an entry here hides the whole notice.
 */
const TITLES: Partial<Record<OtaControllerSnapshot["status"], string>> = {
  ready: "تم تجهيز تحديث جديد",
  downloading: "جارٍ تجهيز تحديث سريع في الخلفية",
  "apk-required": "يتطلب هذا التحديث إصدار تطبيق جديدًا",
};

/** Shows an update that is loading, and lets the user restart on it now or at the next visit. */
export function OtaUpdateNotice() {
  const { status, pointer, message } = useSyncExternalStore(otaController.subscribe, otaController.snapshot);
  const { downloadProgress } = useOtaUpdates();
  const title = TITLES[status];
  if (!title) return null;

  // The progress is a fraction: 0.426 is shown as 43%. Until it is a number, the text stays empty
  // and is filtered out below.
  const progress =
    status === "downloading" && Number.isFinite(downloadProgress)
      ? `${Math.round(Number(downloadProgress) * 100)}%`
      : "";
  // A missing or zero size gives no text rather than "0 MB".
  const details = [pointer?.sizeBytes ? `${megabytes(pointer.sizeBytes)} MB` : "", progress];

  const apply = () => {
    manualUpdateState.clear();
    // Nothing waits for the result: after a failed restart the store holds a message, which this
    // card shows.
    void otaController.apply();
  };
  const later = () => {
    manualUpdateState.clear();
    otaController.later();
  };

  return (
    <SVSurface bordered style={styles.card}>
      <SVText type="section">{title}</SVText>
      {details.filter(Boolean).map((detail) => (
        <SVText key={detail} color="textMuted">
          {bidiLtr(detail)}
        </SVText>
      ))}
      {message ? <SVText color="textMuted">{message}</SVText> : null}
      {status === "ready" && (
        <>
          <View style={styles.buttons}>
            <SVButton compact mustHaveSeen title="تطبيق الآن" style={styles.button} onPress={apply} />
            <SVButton
              compact
              mustHaveSeen
              variant="secondary"
              title="لاحقًا"
              style={styles.button}
              onPress={later}
            />
          </View>
          <SVText color="textMuted" type="meta">
            لاحقًا: سيُطبّق تلقائيًا عند دخولك إلى التطبيق مجددًا.
          </SVText>
        </>
      )}
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { padding: SV_SPACE[4], gap: SV_SPACE[2] },
  buttons: { ...row, gap: SV_SPACE[2], marginTop: SV_SPACE[1] },
  button: { flex: 1 },
});
