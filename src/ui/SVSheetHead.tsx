import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { makeStyles, useSVTheme } from "./darkMode";
import type { MustHaveSeen } from "./justShown";
import { row } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVIconButton } from "./SVIconButton";
import { SVSheetGrip } from "./SVSheetGrip";
import { SVText } from "./SVText";

export interface SVSheetHeadProps {
  title: string;
  /** One line below the title. */
  subtitle?: string;
  icon?: SVIconName;
  /** The title in the middle, between the close button at the right and `children`. */
  centered?: boolean;
  /** A small control at the left end of a centred head. */
  children?: ReactNode;
  onClose: () => void;
  closeLabel?: string;
  /** The sheet can't be closed now. */
  disabled?: boolean;
  mustHaveSeen?: MustHaveSeen;
}

/** The top of a sheet: its grip, its title and the close button. */
export function SVSheetHead({
  title,
  subtitle,
  icon,
  centered = false,
  children,
  onClose,
  closeLabel = "إغلاق",
  disabled,
  mustHaveSeen,
}: SVSheetHeadProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const align = centered ? "center" : undefined;
  const closeButton = (
    <SVIconButton
      icon="close"
      label={closeLabel}
      disabled={disabled}
      mustHaveSeen={mustHaveSeen}
      onPress={onClose}
    />
  );
  return (
    <>
      <SVSheetGrip style={styles.grip} />
      <View style={styles.head}>
        {centered ? closeButton : null}
        {icon ? (
          <View style={styles.icon}>
            <SVIcon name={icon} size={22} color={colors.primary} />
          </View>
        ) : null}
        <View style={styles.titles}>
          <SVText
            type="section"
            role="heading"
            align={align}
            numberOfLines={2}
            style={[styles.name, styles.title]}
          >
            {title}
          </SVText>
          {subtitle ? (
            <SVText
              type="label"
              color="textMuted"
              align={align}
              numberOfLines={1}
              aria-live="polite"
              style={styles.name}
            >
              {subtitle}
            </SVText>
          ) : null}
        </View>
        {centered ? <View style={styles.end}>{children}</View> : closeButton}
      </View>
    </>
  );
}

const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    grip: { marginTop: space[3] },
    head: { ...row, gap: space[3], paddingHorizontal: space.page, paddingVertical: space[3] },
    icon: {
      width: size.touch,
      height: size.touch,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    titles: { flex: 1, minWidth: 0 },
    // A title may be the name of a customer or product, also in Latin letters.
    name: { writingDirection: "auto" },
    // The usual line height of this text size would cut off the hamza above an alef.
    title: { lineHeight: 26 },
    end: { width: size.iconControl, minHeight: size.iconControl, justifyContent: "center" },
  }),
);
