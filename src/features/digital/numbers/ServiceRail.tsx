/*
 * Shows the services as a horizontally scrolling set of radio buttons. The parent filters the
 * services and owns the selection, so a press only reports the service and the marking changes
 * when a new `selectedId` comes back. Each service brings its own colour, which is adapted to the
 * light or dark theme before the icon and its tile use it.
 */
import { StyleSheet, View } from "react-native";
import {
  makeStyles,
  row,
  SVIcon,
  SVPressable,
  SVScrollRow,
  SVText,
  useDarkMode,
  useSVTheme,
} from "../../../ui";
import type { VirtualNumberService } from "./services";
import { visibleColor } from "./visibleColor";

interface ServiceRailProps {
  /**
   * Already filtered by the search. An empty list leaves the rail empty, without a message such as
   * CountryGrid has.
   */
  services: readonly VirtualNumberService[];
  /**
   * May belong to a service that the search has filtered out; then no card is checked, though the
   * selection still stands.
   */
  selectedId: string | undefined;
  /**
   * Also called for the service that is already selected, as its card stays pressable.
   */
  onChoose: (service: VirtualNumberService) => void;
}

export function ServiceRail({ services, selectedId, onChoose }: ServiceRailProps) {
  const isDarkMode = useDarkMode();
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <View role="radiogroup" aria-label="الخدمة">
      <SVScrollRow toPageEdges contentStyle={styles.rail}>
        {services.map((service) => {
          const isSelected = service.id === selectedId;
          // Adapted first and then used for both the icon and its tile, so the two match. The tile
          // appends the hex digits 18 for about 9% opacity, which works only if `visibleColor`
          // returns the form #RRGGBB.
          const color = visibleColor(service.color, isDarkMode);
          return (
            <SVPressable
              key={service.id}
              role="radio"
              aria-checked={isSelected}
              onPress={() => onChoose(service)}
              style={[styles.card, isSelected && styles.selected]}
            >
              <View style={styles.top}>
                <View style={[styles.tile, { backgroundColor: `${color}18` }]}>
                  <SVIcon name={service.icon} size={22} color={color} />
                </View>
                {isSelected ? <SVIcon name="checkmark-circle" size={19} color={colors.primary} /> : null}
              </View>
              <SVText numberOfLines={1} style={styles.title}>
                {service.title}
              </SVText>
              <SVText type="meta" color="textMuted" numberOfLines={1}>
                {service.subtitle}
              </SVText>
            </SVPressable>
          );
        })}
      </SVScrollRow>
    </View>
  );
}

/**
 * The fixed width and the one-line texts keep the cards alike whatever a service is called. The
 * 42-high tile sets the height of the top row, so the smaller check mark can come and go without
 * moving the title.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    rail: { gap: space[2] },
    card: {
      width: 134,
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    top: { ...row, justifyContent: "space-between", marginBottom: space[2] },
    tile: {
      width: 42,
      height: 42,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
    },
    title: { fontWeight: "800" },
  }),
);
