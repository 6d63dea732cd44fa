import { useState } from "react";
import { StyleSheet } from "react-native";
import { correctedNow } from "../../../../services/serverClock";
import { row, SV_SPACE, SVButton, SVLiveRegion, SVSpinner, SVText, useSVTheme } from "../../../../ui";
import { useIsPast } from "../useIsPast";
import { MUSIC_MANUAL_CHECK_MS } from "./statusTimes";

interface SVAiGenerationStatusProps {
  /** The order's start in epoch ms. Default: the time when it is first shown. */
  startedAt?: number;
  /** Checks the order's status. */
  onCheck?: () => void;
  checking?: boolean;
  compact?: boolean;
  showLabel?: boolean;
}

/** A running order. The status check is offered once the order has had time to finish by itself. */
export function SVAiGenerationStatus({
  startedAt,
  onCheck,
  checking = false,
  compact = false,
  showLabel = true,
}: SVAiGenerationStatusProps) {
  const { colors } = useSVTheme();
  const [firstShownAt] = useState(() => correctedNow().getTime());
  const start = Number(startedAt) > 0 ? Number(startedAt) : firstShownAt;
  const isDue = useIsPast(start + MUSIC_MANUAL_CHECK_MS, MUSIC_MANUAL_CHECK_MS);
  return (
    <SVLiveRegion style={[styles.status, compact && styles.compact]}>
      <SVSpinner size={compact ? "small" : "large"} color={colors.primary} />
      {showLabel ? <SVText type={compact ? "body" : "section"}>جاري التوليد</SVText> : null}
      {isDue && onCheck ? (
        <SVButton title="فحص الحالة" variant="secondary" compact loading={checking} onPress={onCheck} />
      ) : null}
    </SVLiveRegion>
  );
}

const styles = StyleSheet.create({
  status: { ...row, flexWrap: "wrap", justifyContent: "center", gap: SV_SPACE[3], padding: SV_SPACE[3] },
  compact: { gap: SV_SPACE[2], padding: SV_SPACE[1] },
});
