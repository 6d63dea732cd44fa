import { useSyncExternalStore } from "react";
import { StyleSheet } from "react-native";
import { row, SV_SPACE, SVSpinner, SVSurface, SVText, useSVTheme } from "../../../ui";
import { manualUpdateState } from "./manualUpdate";

/** The status of the manual check for updates. Draws nothing without one. */
export function ManualUpdateStatus() {
  const { colors } = useSVTheme();
  const { status, message } = useSyncExternalStore(manualUpdateState.subscribe, manualUpdateState.snapshot);
  if (status === "idle") return null;
  return (
    <SVSurface bordered style={styles.card}>
      {status === "checking" && <SVSpinner color={colors.text} />}
      <SVText aria-live="polite" style={styles.message}>
        {message}
      </SVText>
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { ...row, gap: SV_SPACE[3], padding: SV_SPACE[4] },
  message: { flex: 1 },
});
