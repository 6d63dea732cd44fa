/*
 * Shows a list of numbers in a modal sheet and hands the pressed one to onChoose. The sheet has no
 * open state of its own: it is visible as long as phones has entries, so the caller opens it by
 * filling the list and closes it by emptying the list. Each row works out the operator from its
 * number and shows it in one of two layouts.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { NETWORK_NAMES, NETWORK_SHORT_NAMES } from "../../../services/telecom/operators";
import {
  makeStyles,
  row,
  SVButton,
  SVIcon,
  type SVIconName,
  SVPressable,
  SVSafeModal,
  SVSheetGrip,
  SVText,
  useSVTheme,
} from "../../../ui";
import { networkColor, onNetworkColor } from "./networkColor";
import { phoneDataOf } from "./phoneData";
import { markedPhone } from "./phoneDisplay";

interface PhoneChoiceSheetProps {
  icon: SVIconName;
  title: string;
  subtitle: string;
  /** The numbers to choose from. If there are none, the sheet is closed. */
  phones: readonly string[];
  /** Shows the operator as a coloured chip before the number; otherwise as a name after it. */
  hasNetworkChips?: boolean;
  /**
   * The sheet doesn't close itself after a choice; the caller has to empty phones here too.
   */
  onChoose: (phone: string) => void;
  /**
   * Called by the cancel button and when the modal asks to be closed. The sheet stays open until
   * the caller empties phones.
   */
  onClose: () => void;
}

/** Lets the agent choose one of several numbers that were found. */
export function PhoneChoiceSheet(props: PhoneChoiceSheetProps) {
  const { icon, title, subtitle, phones, hasNetworkChips = false, onChoose, onClose } = props;
  const styles = useStyles();
  const { colors } = useSVTheme();

  // Each number is also the key of its row, so phones must not contain the same number twice. The
  // list lets handled taps through while the keyboard is open, so that the first tap on a row
  // already chooses it instead of only hiding the keyboard.
  return (
    <SVSafeModal
      label={title}
      visible={phones.length > 0}
      onRequestClose={onClose}
      contentStyle={styles.sheet}
      testID="phone-choice"
    >
      <SVSheetGrip />
      <View style={styles.head}>
        <SVIcon name={icon} size={24} color={colors.primary} />
        <View style={styles.fill}>
          <SVText type="section" role="heading">
            {title}
          </SVText>
          <SVText color="textMuted" numberOfLines={1}>
            {subtitle}
          </SVText>
        </View>
      </View>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.scroll}
        contentContainerStyle={styles.phones}
      >
        {phones.map((phone) => {
          // The operator can be missing for a number; the chip then shows dashes, and the other
          // layout says in words that it is unknown.
          const { network } = phoneDataOf(phone);
          return (
            <SVPressable key={phone} mustHaveSeen onPress={() => onChoose(phone)} style={styles.phone}>
              {hasNetworkChips ? (
                <View style={[styles.chip, { backgroundColor: networkColor(network, colors) }]}>
                  <SVText type="label" align="center" style={{ color: onNetworkColor(network, colors) }}>
                    {network ? NETWORK_SHORT_NAMES[network] : "---"}
                  </SVText>
                </View>
              ) : (
                <SVIcon name="call-outline" size={20} color={colors.primary} />
              )}
              <SVText type="section" style={styles.fill}>
                {markedPhone(phone)}
              </SVText>
              {hasNetworkChips ? (
                <SVIcon name="chevron-back" size={18} color={colors.textMuted} />
              ) : (
                <SVText color="textMuted">{network ? NETWORK_NAMES[network] : "غير معروف"}</SVText>
              )}
            </SVPressable>
          );
        })}
      </ScrollView>
      <SVButton title="إلغاء" variant="secondary" onPress={onClose} style={styles.cancel} />
    </SVSafeModal>
  );
}

/**
 * The list may shrink but not grow: a few numbers keep the sheet low, and many scroll inside it
 * while the heading and the cancel button keep their places. The chip's minimum width lines up the
 * numbers behind short operator names.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    sheet: { gap: space[3], paddingHorizontal: space.page, paddingTop: space[3] },
    head: { ...row, gap: space[3], paddingVertical: space[2] },
    fill: { flex: 1 },
    scroll: { flexShrink: 1, flexGrow: 0 },
    phones: { gap: space[3] },
    phone: {
      ...row,
      gap: space[3],
      minHeight: 56,
      paddingHorizontal: space[4],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    cancel: { marginBottom: space[2] },
    chip: { minWidth: 48, paddingHorizontal: space[2], paddingVertical: space[1], borderRadius: radius.xs },
  }),
);
