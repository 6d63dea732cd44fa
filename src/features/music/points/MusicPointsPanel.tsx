import { useState } from "react";
import { StyleSheet } from "react-native";
import { useNavigationBackLayer, type AppNavigation } from "../../../frame/navigation";
import { formatNumber } from "../../../lib/numbers";
import {
  makeStyles,
  row,
  SVIcon,
  SVIconButton,
  SVLiveRegion,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
  type SVIconName,
} from "../../../ui";
import { accountNumber, type PointsBuyer } from "./PackageForm";
import { PurchaseDialog } from "./PurchaseDialog";
import type { MusicPoints } from "./useMusicPoints";

interface MusicPointsPanelProps {
  navigation: AppNavigation;
  points: MusicPoints;
  /** Default: the balance in the loaded catalogue. */
  balance?: number | null;
}

/** The balance of music points, with buttons to buy more for the account or for a customer. */
export function MusicPointsPanel({
  navigation,
  points,
  balance = points.catalog?.balance,
}: MusicPointsPanelProps) {
  const [buyer, setBuyer] = useState<PointsBuyer>({ isForCustomer: false, account: "", problem: "" });
  const styles = useStyles();
  const { busy, phase, receipt, controller, show, hide } = points;

  function close(): void {
    hide();
    // The next customer's points must not go to this account. If a resumed purchase was for another one, the entered
    // number is still needed.
    const buyerId = accountNumber(buyer);
    if (phase === "completed" && (receipt?.recipient?.id ?? buyerId) === buyerId) {
      setBuyer({ ...buyer, account: "" });
    }
    // The user has read the outcome, so the next opening starts from the beginning. An outcome that arrives while the
    // dialog is closed is kept.
    if (phase === "completed" || phase === "form") void controller.back();
  }

  useNavigationBackLayer(
    navigation,
    () => {
      close();
      return true;
    },
    points.open,
  );

  function buy(isForCustomer: boolean): void {
    // A running purchase keeps its buyer. A price that is still loading for the other buyer is dropped.
    const isOthersPrice = phase === "quoting" && isForCustomer !== buyer.isForCustomer;
    if (isOthersPrice) controller.dropPrice();
    if (isOthersPrice || (!busy && (phase === "form" || phase === "preview"))) {
      if (phase === "preview") void controller.back();
      setBuyer({ ...buyer, isForCustomer, problem: "" });
    }
    show();
  }

  return (
    <SVSurface bordered radius="md" style={styles.strip}>
      <SVLiveRegion style={styles.balance}>
        <SVText type="label" color="textSecondary">
          {points.balanceDirty ? "آخر رصيد للنقاط" : "نقاطك"}
        </SVText>
        <SVText type="hero" color="primary" numberOfLines={1} adjustsFontSizeToFit>
          {Number.isSafeInteger(balance) ? formatNumber(balance, 3) : "—"}
        </SVText>
      </SVLiveRegion>
      <SVIconButton
        icon="refresh-outline"
        label="تحديث رصيد النقاط"
        disabled={points.loading}
        onPress={points.reload}
      />
      <BuyButton icon="add-circle-outline" caption="شراء" label="شراء نقاط" onPress={() => buy(false)} />
      <BuyButton icon="gift-outline" caption="لعميل" label="شحن لعميل" onPress={() => buy(true)} />
      <PurchaseDialog points={points} buyer={buyer} onBuyer={setBuyer} onClose={close} />
    </SVSurface>
  );
}

interface BuyButtonProps {
  icon: SVIconName;
  caption: string;
  label: string;
  onPress: () => void;
}

function BuyButton({ icon, caption, label, onPress }: BuyButtonProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <SVPressable aria-label={label} onPress={onPress} style={styles.buy}>
      <SVIcon name={icon} size={22} color={colors.primary} />
      <SVText type="label" align="center">
        {caption}
      </SVText>
    </SVPressable>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    strip: { ...row, gap: space[2], padding: space[3] },
    balance: { flex: 1, minWidth: 0 },
    buy: {
      minWidth: 60,
      minHeight: 60,
      alignItems: "center",
      justifyContent: "center",
      gap: space[1],
      padding: space[1],
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
  }),
);
