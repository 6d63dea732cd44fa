/*
 * Provides the building blocks that the sheet's views share, so that quotes, orders and the
 * warranty look alike. `SheetHead` opens a view, `Summary` frames the `Row`s, `Info` adds a
 * notice, and `Primary` runs the main action. Only `Primary` has behaviour: it guards against a
 * second press. The others just lay out their props with the themed styles at the end.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import {
  makeStyles,
  SVButton,
  type SVButtonProps,
  SVIcon,
  type SVIconName,
  SVLabelledValue,
  SVLiveRegion,
  SVNotice,
  SVText,
} from "../../../../ui";

interface PrimaryProps extends Pick<SVButtonProps, "title" | "icon" | "mustHaveSeen"> {
  loading: boolean;
  /**
   * Must settle when the action has ended, because the button stays locked until then.
   */
  onPress: () => Promise<unknown>;
}

/** The main button of a view. It ignores presses until the action of the last one has ended. */
export function Primary({ loading, onPress, ...button }: PrimaryProps) {
  // The lock belongs to this mounted button. `loading` comes from the store and can also be true
  // for an action that was started elsewhere, so the spinner shows for either.
  const [isPressed, runAlone] = useOneAtATime();
  // The inner `await` keeps `runAlone` occupied for the whole action; without it the lock would
  // open right after the press. Both uses of `void` discard results that the button has no use
  // for.
  return (
    <SVButton
      {...button}
      loading={loading || isPressed}
      onPress={() => void runAlone(async () => void (await onPress()))}
    />
  );
}

interface RowProps {
  label: string;
  value: string;
  strong?: boolean;
}

export function Row({ label, value, strong = false }: RowProps) {
  const styles = useStyles();
  return (
    <SVLabelledValue
      label={label}
      value={value}
      inRow
      type={strong ? "section" : "body"}
      align="left"
      style={styles.row}
      valueStyle={styles.value}
    />
  );
}

export function Info({ text, icon }: { text: string; icon: SVIconName }) {
  return <SVNotice icon={icon} text={text} />;
}

interface SheetHeadProps {
  icon: SVIconName;
  color: string;
  title: string;
  subtitle: string;
}

/** The title of the sheet, which is a status or a question, and the service. */
export function SheetHead({ icon, color, title, subtitle }: SheetHeadProps) {
  const styles = useStyles();
  // The tile's background is the icon's colour with the hex alpha 16 appended, about 9% opaque:
  // "#22A06B" becomes "#22A06B16". `color` must therefore be a six-digit hex value, as a name or
  // an `rgb()` text would give an invalid colour.
  return (
    <SVLiveRegion style={styles.head}>
      <View style={[styles.tile, { backgroundColor: `${color}16` }]}>
        <SVIcon name={icon} size={30} color={color} />
      </View>
      <SVText type="title" align="center" role="heading" style={styles.wide}>
        {title}
      </SVText>
      <SVText color="textSecondary" align="center" style={styles.wide}>
        {subtitle}
      </SVText>
    </SVLiveRegion>
  );
}

/** A box for `Row`s. */
export function Summary({ children }: { children: ReactNode }) {
  const styles = useStyles();
  // Two views are needed: the inner one reaches a hairline past the bottom, and the outer one
  // clips it there.
  return (
    <View style={styles.summary}>
      <View style={styles.rows}>{children}</View>
    </View>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    row: {
      minHeight: 42,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.line,
    },
    value: { flexShrink: 1, fontWeight: "800" },
    head: { alignItems: "center", gap: space[1] },
    wide: { alignSelf: "stretch" },
    tile: {
      width: 60,
      height: 60,
      alignItems: "center",
      justifyContent: "center",
      marginBottom: space[1],
      borderRadius: radius.lg,
    },
    summary: {
      overflow: "hidden",
      paddingHorizontal: space[4],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    // Hides the last row's line, as the box has a border.
    rows: { marginBottom: -StyleSheet.hairlineWidth },
  }),
);
