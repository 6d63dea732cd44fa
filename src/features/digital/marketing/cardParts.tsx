/*
 * Draws three small pieces for cards: a labelled figure, the pills that say what a service
 * supports, and an icon button for a quick action. What they show comes in through props; the only
 * state is the button's own, which records that a press is still being handled. The colours, radii
 * and spacing come from the theme through one shared style hook at the end.
 */
import { StyleSheet, View } from "react-native";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import {
  faded,
  makeStyles,
  row,
  SVIcon,
  type SVIconName,
  SVLabelledValue,
  SVPressable,
  SVSpinner,
  useSVTheme,
} from "../../../ui";
import { StatusPill } from "../StatusPill";
import type { SmmService } from "./catalog";

/** A figure under its name. */
export function Metric({ label, value }: { label: string; value: string }) {
  const styles = useStyles();
  return (
    <SVLabelledValue
      label={label}
      labelType="meta"
      value={value}
      numberOfLines={1}
      adjustsFontSizeToFit
      style={styles.metric}
      valueStyle={styles.value}
    />
  );
}

interface CapabilitiesProps {
  service: SmmService;
  stopIcon: SVIconName;
}

/** Whether an order of the service can be refilled or stopped. */
export function Capabilities({ service, stopIcon }: CapabilitiesProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Without this, a service with neither ability would still render an empty row, which can take
  // up a gap in the parent's layout.
  if (!service.refill && !service.cancel) return null;
  return (
    <View style={styles.pills}>
      {service.refill ? (
        <StatusPill icon="refresh-circle" label="إعادة تعبئة" color={colors.success} />
      ) : null}
      {service.cancel ? <StatusPill icon={stopIcon} label="يدعم الإيقاف" color={colors.warning} /> : null}
    </View>
  );
}

interface ActionProps {
  icon: SVIconName;
  label: string;
  color?: string;
  loading: boolean;
  disabled?: boolean;
  onPress: () => unknown;
}

/** A quick action of a card. It shows at once that it was pressed, and ignores presses until it has ended. */
export function Action({ icon, label, color, loading, disabled = false, onPress }: ActionProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const [isPressed, runAlone] = useOneAtATime();
  const shownColor = color ?? colors.primary;
  // `loading` is the parent's word that the work is running, while `isPressed` covers the time
  // from this button's own press until its handler has ended. Either one shows the spinner and
  // blocks presses.
  const isBusy = loading || isPressed;
  // The handler may return a promise or nothing; it is awaited in both cases, so an asynchronous
  // one keeps the button busy until it settles. A disabled button is faded only while it isn't
  // busy, so the spinner keeps its full colour.
  return (
    <SVPressable
      aria-label={label}
      aria-busy={isBusy}
      disabled={isBusy || disabled}
      onPress={() => void runAlone(async () => void (await onPress()))}
      style={[styles.action, disabled && !isBusy && faded]}
    >
      {isBusy ? (
        <SVSpinner size="small" color={shownColor} />
      ) : (
        <SVIcon name={icon} size={20} color={shownColor} />
      )}
    </SVPressable>
  );
}

/**
 * Figures that stand side by side get equal widths, because they grow from a basis of 0 and not
 * from the length of their text.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    value: { fontWeight: "800" },
    pills: { ...row, flexWrap: "wrap", gap: space[2] },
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
