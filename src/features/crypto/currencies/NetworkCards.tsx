/*
 * Lays out the services it is given as radio cards and hands the whole service to `onSelect` when
 * one is pressed. The parent filters the list and holds the selection.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { firstNonEmpty } from "../../../lib/values";
import { faded, makeStyles, row, SVPressable, SVText } from "../../../ui";
import type { CryptoService } from "../wallet/records";
import { CryptoBrandIcon } from "./CryptoBrandIcon";
import { isSameService } from "./serviceOrder";

interface NetworkCardsProps {
  /**
   * All must be of one currency, because the network alone serves as the key of a card.
   */
  services: readonly CryptoService[];
  selected: CryptoService;
  onSelect: (service: CryptoService) => void;
  disabled: boolean;
}

/** The networks of one currency, each with its fee. */
export function NetworkCards({ services, selected, onSelect, disabled }: NetworkCardsProps) {
  const styles = useStyles();
  return (
    <View style={styles.cards}>
      {services.map((service) => {
        // Compares currency and network, not the object, so the mark survives a reload of the
        // list.
        const isSelected = isSameService(service, selected);
        return (
          <SVPressable
            key={service.network}
            role="radio"
            aria-checked={isSelected}
            aria-label={`شبكة ${service.network}`}
            disabled={disabled}
            onPress={() => onSelect(service)}
            style={[styles.card, isSelected && styles.selected, disabled && styles.disabled]}
          >
            <CryptoBrandIcon code={service.network} kind="network" size={23} />
            <View style={styles.texts}>
              <SVText style={styles.code}>{service.network}</SVText>
              <SVText type="label" color="textMuted">
                {feeLine(service)}
              </SVText>
            </View>
          </SVPressable>
        );
      })}
    </View>
  );
}

function feeLine({ feeAmount, feePercent }: CryptoService): string {
  // With neither part of the fee known, the line says that it depends on the network, as "0 + 0%"
  // would promise a free transfer.
  if (!firstNonEmpty(feeAmount, feePercent)) return "حسب الشبكة";
  // A single missing part counts as zero: an amount of "1" without a percentage reads as 1 + 0%.
  return `رسم ${bidiLtr(feeAmount || "0")} + ${bidiLtr(`${feePercent || "0"}%`)}`;
}

/**
 * Cards start at a width of 126, wrap when a row is full, and grow to fill what is left of it.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    cards: { ...row, flexWrap: "wrap", gap: space[2] },
    card: {
      ...row,
      flexGrow: 1,
      flexBasis: 126,
      minWidth: 126,
      gap: space[2],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    disabled: faded,
    texts: { flexShrink: 1 },
    code: { fontWeight: "800" },
  }),
);
