import { StyleSheet, View } from "react-native";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import {
  faded,
  getSVTheme,
  row,
  SV_SPACE,
  SVIcon,
  type SVIconName,
  SVPressable,
  SVReadTogether,
  SVSpinner,
  SVText,
  themedStyles,
} from "../../../ui";
import { StatusPill } from "../StatusPill";
import type { SmmService } from "./catalog";

/** A figure under its name. */
export function Metric({ isDarkMode, label, value }: { isDarkMode: boolean; label: string; value: string }) {
  return (
    <SVReadTogether style={stylesOf(isDarkMode).metric}>
      <SVText isDarkMode={isDarkMode} type="meta" color="textMuted">
        {label}
      </SVText>
      <SVText isDarkMode={isDarkMode} style={styles.value}>
        {value}
      </SVText>
    </SVReadTogether>
  );
}

interface CapabilitiesProps {
  isDarkMode: boolean;
  service: SmmService;
  stopIcon: SVIconName;
}

/** Whether an order of the service can be refilled or stopped. */
export function Capabilities({ isDarkMode, service, stopIcon }: CapabilitiesProps) {
  const { colors } = getSVTheme(isDarkMode);
  if (!service.refill && !service.cancel) return null;
  return (
    <View style={styles.pills}>
      {service.refill ? (
        <StatusPill
          isDarkMode={isDarkMode}
          icon="refresh-circle"
          label="إعادة تعبئة"
          color={colors.success}
        />
      ) : null}
      {service.cancel ? (
        <StatusPill isDarkMode={isDarkMode} icon={stopIcon} label="يدعم الإيقاف" color={colors.warning} />
      ) : null}
    </View>
  );
}

interface ActionProps {
  isDarkMode: boolean;
  icon: SVIconName;
  label: string;
  color?: string;
  loading: boolean;
  disabled?: boolean;
  onPress: () => unknown;
}

/** A quick action of a card. It shows at once that it was pressed, and ignores presses until it has ended. */
export function Action({ isDarkMode, icon, label, color, loading, disabled = false, onPress }: ActionProps) {
  const [isPressed, runAlone] = useOneAtATime();
  const shownColor = color ?? getSVTheme(isDarkMode).colors.primary;
  const isBusy = loading || isPressed;
  return (
    <SVPressable
      aria-label={label}
      aria-busy={isBusy}
      disabled={isBusy || disabled}
      onPress={() => void runAlone(async () => void (await onPress()))}
      style={[stylesOf(isDarkMode).action, disabled && !isBusy && faded]}
    >
      {isBusy ? (
        <SVSpinner size="small" color={shownColor} />
      ) : (
        <SVIcon name={icon} size={20} color={shownColor} />
      )}
    </SVPressable>
  );
}

const styles = StyleSheet.create({
  value: { fontWeight: "800" },
  pills: { ...row, flexWrap: "wrap", gap: SV_SPACE[2] },
});

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    metric: {
      flexGrow: 1,
      flexBasis: 0,
      minWidth: 62,
      paddingHorizontal: space[2],
      paddingVertical: space[2],
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceSubtle,
    },
    action: {
      width: size.touch,
      height: size.touch,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceInteractive,
    },
  }),
);
