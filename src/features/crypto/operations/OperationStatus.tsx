/*
 * Shows the state of an operation as a card with a large icon, the status label and the requested
 * amount. The status alone decides the icon and its colours.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import {
  SV_RADIUS,
  SV_SPACE,
  SVIcon,
  type SVIconName,
  SVSurface,
  SVText,
  type SVTone,
  toneColors,
  useSVTheme,
} from "../../../ui";
import { walletNumber } from "../parts/figures";
import type { CryptoOperation } from "../wallet/records";
import { cryptoStatusLabel, isCompleted, isFinalStatus } from "../wallet/statuses";

/**
 * The order matters: a status that isn't final counts as in progress before completion is
 * considered. What remains after both tests is final but not completed, and gets a neutral
 * information sign instead of a success or a warning.
 */
function statusSign(status: unknown): { icon: SVIconName; tone: SVTone } {
  if (!isFinalStatus(status)) return { icon: "sync-outline", tone: "warning" };
  if (isCompleted(status)) return { icon: "checkmark-circle-outline", tone: "success" };
  return { icon: "information-circle-outline", tone: "primary" };
}

/**
 * The amount is the requested one, not what was credited or debited. A value of 12.50000001 is
 * shown as "$12.5 USD".
 */
export function OperationStatus({ operation }: { operation: CryptoOperation }) {
  const { icon, tone } = statusSign(operation.status);
  const { strong, soft } = toneColors(tone, useSVTheme().colors);
  return (
    <SVSurface bordered style={styles.card}>
      <View style={[styles.icon, { backgroundColor: soft }]}>
        <SVIcon name={icon} size={30} color={strong} />
      </View>
      <SVText type="title" align="center">
        {cryptoStatusLabel(operation.status)}
      </SVText>
      <SVText type="section" color="textMuted" align="center">
        {bidiLtr(`$${walletNumber(operation.requested_usd, 6)} USD`)}
      </SVText>
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[1], padding: SV_SPACE[5] },
  icon: {
    width: 60,
    height: 60,
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
    marginBottom: SV_SPACE[2],
    borderRadius: SV_RADIUS.lg,
  },
});
