import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { text } from "../../../lib/text";
import {
  getSVTheme,
  row,
  SVEmptyState,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  themedStyles,
} from "../../../ui";
import { OperationRow } from "../operations/OperationRow";
import { operationIcon, operationMark, operationTitle } from "../operations/operationTexts";
import { walletNumber } from "../parts/figures";
import { LoadingLine } from "../parts/LoadingLine";
import type { CryptoOperation } from "../wallet/records";
import { cryptoStatusLabel, isFinalStatus } from "../wallet/statuses";

interface RecentOperationsProps {
  isDarkMode: boolean;
  /** Null until they are loaded. */
  operations: readonly CryptoOperation[] | null;
  isLoading: boolean;
  onOpenAll: () => void;
  onOpen: (operationId: unknown) => void;
}

export function RecentOperations({
  isDarkMode,
  operations,
  isLoading,
  onOpenAll,
  onOpen,
}: RecentOperationsProps) {
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View style={styles.section}>
      <View style={styles.heading}>
        <SVText isDarkMode={isDarkMode} type="section" role="heading">
          آخر حركة
        </SVText>
        <SVPressable onPress={onOpenAll} hitSlop={10} style={styles.all}>
          <SVText isDarkMode={isDarkMode} color="primary" style={styles.strong}>
            السجل
          </SVText>
          <SVIcon name="chevron-back" size={15} color={colors.primary} />
        </SVPressable>
      </View>
      {isLoading ? <LoadingLine isDarkMode={isDarkMode} text="جاري تحميل المحفظة..." /> : null}
      {!isLoading && operations?.length === 0 ? (
        <SVEmptyState
          isDarkMode={isDarkMode}
          icon="wallet-outline"
          title="لا توجد حركة رقمية بعد"
          description="ستظهر هنا أحدث عمليات الإيداع والإرسال."
        />
      ) : null}
      {!isLoading && operations?.length ? (
        <SVSurface isDarkMode={isDarkMode} bordered>
          {operations.map((operation, index) => (
            <OperationRow
              key={text(operation.id)}
              isDarkMode={isDarkMode}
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

function recentLine({ requested_usd, status }: CryptoOperation): string {
  return `${bidiLtr(`${walletNumber(requested_usd, 6)} USD`)} · ${cryptoStatusLabel(status)}`;
}

const stylesOf = themedStyles(({ colors, space }) =>
  StyleSheet.create({
    section: { gap: space[3] },
    heading: { ...row, justifyContent: "space-between" },
    all: { ...row, gap: space[1] },
    strong: { fontWeight: "800" },
    divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.line },
  }),
);
