/*
 * Shows one service with its price per thousand, its limits and its capabilities, and hands the
 * service to the caller when pressed. The whole card is the button; the arrow is only a sign.
 */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { makeStyles, SVIcon, SVPressable, SVText, useDarkMode, useSVTheme } from "../../../ui";
import { Capabilities, Metric } from "./cardParts";
import type { SmmService } from "./catalog";
import { rangeText } from "./formats";
import { getSmmSvStyles } from "./styles";

interface ServiceCardProps {
  item: SmmService;
  onPress: (service: SmmService) => void;
}

/**
 * Memo compares the props by identity, so typing in the search leaves unchanged cards alone only
 * as long as the caller passes the same service objects and the same onPress. A function written
 * inline there would redraw each card.
 */
export const ServiceCard = memo(function ServiceCard({ item, onPress }: ServiceCardProps) {
  const shared = getSmmSvStyles(useDarkMode());
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <SVPressable onPress={() => onPress(item)} style={[shared.card, shared.content]}>
      <View style={shared.head}>
        <View style={styles.texts}>
          <SVText style={styles.name}>{item.name}</SVText>
          {item.description ? (
            <SVText type="label" color="textMuted" numberOfLines={2}>
              {item.description}
            </SVText>
          ) : null}
        </View>
        <View style={styles.open}>
          <SVIcon name="chevron-back" size={17} color={colors.primary} />
        </View>
      </View>
      <View style={shared.metrics}>
        <Metric label="السعر لكل 1000" value={rialsText(item.pricePer1000YER, 3)} />
        <Metric label="الحدود" value={rangeText(item)} />
      </View>
      <Capabilities service={item} stopIcon="close-circle" />
    </SVPressable>
  );
});

/**
 * The texts take the remaining width, so a long name wraps beside the arrow's 32-wide box instead
 * of pushing it out.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    texts: { flex: 1, gap: space[1] },
    name: { fontWeight: "900" },
    open: {
      width: 32,
      height: 32,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
  }),
);
