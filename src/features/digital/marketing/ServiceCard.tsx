import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { getSVTheme, SVIcon, SVPressable, SVText, themedStyles } from "../../../ui";
import { Capabilities, Metric } from "./cardParts";
import type { SmmService } from "./catalog";
import { rangeText } from "./formats";
import { getSmmSvStyles } from "./styles";

interface ServiceCardProps {
  isDarkMode: boolean;
  item: SmmService;
  onPress: (service: SmmService) => void;
}

export const ServiceCard = memo(function ServiceCard({ isDarkMode, item, onPress }: ServiceCardProps) {
  const shared = getSmmSvStyles(isDarkMode);
  const styles = stylesOf(isDarkMode);
  return (
    <SVPressable onPress={() => onPress(item)} style={[shared.card, shared.content]}>
      <View style={shared.head}>
        <View style={styles.texts}>
          <SVText isDarkMode={isDarkMode} style={styles.name}>
            {item.name}
          </SVText>
          {item.description ? (
            <SVText isDarkMode={isDarkMode} type="label" color="textMuted" numberOfLines={2}>
              {item.description}
            </SVText>
          ) : null}
        </View>
        <View style={styles.open}>
          <SVIcon name="chevron-back" size={17} color={getSVTheme(isDarkMode).colors.primary} />
        </View>
      </View>
      <View style={shared.metrics}>
        <Metric isDarkMode={isDarkMode} label="السعر لكل 1000" value={rialsText(item.pricePer1000YER, 3)} />
        <Metric isDarkMode={isDarkMode} label="الحدود" value={rangeText(item)} />
      </View>
      <Capabilities isDarkMode={isDarkMode} service={item} stopIcon="close-circle" />
    </SVPressable>
  );
});

const stylesOf = themedStyles(({ colors, radius, space }) =>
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
