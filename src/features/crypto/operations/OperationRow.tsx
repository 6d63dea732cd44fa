/*
 * Draws one row of an operation list: an icon on a soft background, a title and small lines below
 * it. With `onPress` the row is pressable and ends in a chevron; without it the same content sits
 * in a plain view.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import {
  row,
  SV_RADIUS,
  SV_SPACE,
  SVIcon,
  type SVIconName,
  SVPressable,
  SVText,
  type SVTone,
  toneColors,
  useSVTheme,
} from "../../../ui";

interface OperationRowProps {
  icon: SVIconName;
  tone: SVTone;
  title: string;
  /** Under the title; empty ones are left out. */
  lines: readonly string[];
  /** Without it the row can't be pressed. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/**
 * Each line that isn't empty is also its React key, so the lines of one row have to differ.
 * `style` comes after the row's own style and therefore wins where both set the same property.
 */
export function OperationRow({ icon, tone, title, lines, onPress, style }: OperationRowProps) {
  const { colors } = useSVTheme();
  const { strong, soft } = toneColors(tone, colors);
  const content = (
    <>
      <View style={[styles.icon, { backgroundColor: soft }]}>
        <SVIcon name={icon} size={19} color={strong} />
      </View>
      <View style={styles.texts}>
        <SVText style={styles.title}>{title}</SVText>
        {lines.filter(Boolean).map((line) => (
          <SVText key={line} type="label" color="textMuted">
            {line}
          </SVText>
        ))}
      </View>
      {onPress ? <SVIcon name="chevron-back" size={16} color={colors.textMuted} /> : null}
    </>
  );
  return onPress ? (
    <SVPressable onPress={onPress} style={[styles.row, style]}>
      {content}
    </SVPressable>
  ) : (
    <View style={[styles.row, style]}>{content}</View>
  );
}

/**
 * `minWidth: 0` with `flex: 1` lets long texts shrink to the space left between the icon and the
 * chevron.
 */
const styles = StyleSheet.create({
  row: {
    ...row,
    gap: SV_SPACE[3],
    minHeight: 64,
    paddingHorizontal: SV_SPACE[4],
    paddingVertical: SV_SPACE[3],
  },
  icon: {
    width: 38,
    height: 38,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: SV_RADIUS.sm,
  },
  texts: { flex: 1, minWidth: 0 },
  title: { fontWeight: "800" },
});
