/*
 * Draws a section with the wallet operations it is given, in the given order. Under a heading with
 * a link to the full log it shows a loading line, an empty state or a bordered list. It loads
 * nothing itself: the parent passes the operations and the loading flag, and a pressed row hands
 * its operation's id back through `onOpen`.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { text } from "../../../lib/text";
import {
  makeStyles,
  row,
  SVEmptyState,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { OperationRow } from "../operations/OperationRow";
import { operationIcon, operationMark, operationTitle } from "../operations/operationTexts";
import { walletNumber } from "../parts/figures";
import { LoadingLine } from "../parts/LoadingLine";
import type { CryptoOperation } from "../wallet/records";
import { cryptoStatusLabel, isFinalStatus } from "../wallet/statuses";

interface RecentOperationsProps {
  /** Null until they are loaded. */
  operations: readonly CryptoOperation[] | null;
  isLoading: boolean;
  onOpenAll: () => void;
  onOpen: (operationId: unknown) => void;
}

/**
 * While `isLoading` is true, neither the list nor the empty state is drawn, even if operations
 * were passed. If it is false and `operations` is still null, only the heading remains:
 * `operations?.length` is then undefined, which is neither 0 nor truthy, so the section doesn't
 * claim that there are no operations.
 */
export function RecentOperations({ operations, isLoading, onOpenAll, onOpen }: RecentOperationsProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <View style={styles.section}>
      <View style={styles.heading}>
        <SVText type="section" role="heading">
          آخر حركة
        </SVText>
        <SVPressable onPress={onOpenAll} hitSlop={10} style={styles.all}>
          <SVText color="primary" style={styles.strong}>
            السجل
          </SVText>
          <SVIcon name="chevron-back" size={15} color={colors.primary} />
        </SVPressable>
      </View>
      {isLoading ? <LoadingLine text="جاري تحميل المحفظة..." /> : null}
      {!isLoading && operations?.length === 0 ? (
        <SVEmptyState
          icon="wallet-outline"
          title="لا توجد حركة رقمية بعد"
          description="ستظهر هنا أحدث عمليات الإيداع والإرسال."
        />
      ) : null}
      {!isLoading && operations?.length ? (
        <SVSurface bordered>
          {operations.map((operation, index) => (
            <OperationRow
              key={text(operation.id)}
              icon={operationIcon(operation)}
              tone={isFinalStatus(operation.status) ? "primary" : "warning"}
              title={operationTitle(operation)}
              lines={[recentLine(operation), operationMark(operation)]}
              onPress={() => onOpen(operation.id)}
              style={index > 0 && styles.divided}
            />
          ))}
        </SVSurface>
      ) : null}
    </View>
  );
}

/**
 * The first line under a row's title. The figure and its unit go through `bidiLtr` together, so
 * they stay in order within the Arabic line. An amount of 1500.123456789 becomes "1,500.123457
 * USD", followed by the status label.
 */
function recentLine({ requested_usd, status }: CryptoOperation): string {
  return `${bidiLtr(`${walletNumber(requested_usd, 6)} USD`)} · ${cryptoStatusLabel(status)}`;
}

/**
 * `divided` is given from the second row on, so three rows have two lines between them and none
 * against the surface's border.
 */
const useStyles = makeStyles(({ colors, space }) =>
  StyleSheet.create({
    section: { gap: space[3] },
    heading: { ...row, justifyContent: "space-between" },
    all: { ...row, gap: space[1] },
    strong: { fontWeight: "800" },
    divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.line },
  }),
);
