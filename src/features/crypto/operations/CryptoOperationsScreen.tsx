/*
 * Shows the log of wallet operations under a row of filter chips. One load brings two lists, the
 * deposits and sends in `data.crypto` and the exchanges in `data.fx`, and the chosen filter is
 * applied to them on the device. The lists aren't merged by time: exchanges come after the others,
 * under their own heading. Pressing a deposit or send opens its details, while an exchange has no
 * `onPress` and can't be opened.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import {
  SV_SPACE,
  type SVChoice,
  SVChoiceChips,
  SVNotice,
  SVPressable,
  SVSurface,
  SVText,
} from "../../../ui";
import type { CryptoScreenProps } from "../flow/cryptoFlow";
import { CryptoPage } from "../parts/CryptoPage";
import { dollarsText, walletNumber } from "../parts/figures";
import { LoadingLine } from "../parts/LoadingLine";
import { useWalletLoad } from "../parts/useWalletLoad";
import { getCryptoV2Operations } from "../wallet/queries";
import type { CryptoFxOperation, CryptoOperation } from "../wallet/records";
import { cryptoStatusLabel } from "../wallet/statuses";
import { OperationRow } from "./OperationRow";
import { operationIcon, operationMark, operationTitle } from "./operationTexts";

/**
 * `deposit` and `send` are compared with an operation's `direction`, so they must be spelled as in
 * the records. `fx` instead selects the separate list of exchanges.
 */
type Filter = "all" | "deposit" | "send" | "fx";

const FILTERS: readonly SVChoice<Filter>[] = [
  { value: "all", label: "الكل" },
  { value: "deposit", label: "الإيداع" },
  { value: "send", label: "الإرسال" },
  { value: "fx", label: "المصارفة" },
];

/**
 * The limit goes out with the request, before any filtering. Choosing a chip narrows what is
 * already loaded and doesn't fetch more of that kind.
 */
const SHOWN = 50;

/**
 * Depends on nothing in the component, so it can stand outside it. `useWalletLoad` passes `force:
 * false` when the screen opens or the app returns to the foreground, and `force: true` for a
 * refresh.
 */
const loadOperations = ({ force }: { force: boolean }) => getCryptoV2Operations({ limit: SHOWN, force });

/** The wallet's deposits, sends and exchanges. */
export function CryptoOperationsScreen({ flow }: CryptoScreenProps) {
  const [filter, setFilter] = useState<Filter>("all");
  const { data, error, isLoading, isRefreshing, refresh } = useWalletLoad(
    loadOperations,
    "تعذر تحميل العمليات.",
  );
  // Before the first load succeeds `data` is null and both lists are empty. With the filter on
  // `send`, two deposits and one send leave one row here and no exchanges below.
  const crypto = (data?.crypto ?? []).filter(({ direction }) => filter === "all" || direction === filter);
  const exchanges = filter === "all" || filter === "fx" ? (data?.fx ?? []) : [];
  // The check for null keeps the "no operations" text away while the first load runs or after it
  // has failed, when empty lists say nothing about the wallet.
  const isEmpty = data !== null && crypto.length + exchanges.length === 0;

  return (
    <CryptoPage
      title="سجل العمليات"
      onBack={flow.goBack}
      isRefreshing={isRefreshing}
      onRefresh={refresh}
      fixed={
        <SVChoiceChips
          label="نوع العمليات"
          layout="fill"
          choices={FILTERS}
          selected={filter}
          onSelect={setFilter}
          style={styles.filters}
        />
      }
    >
      {() => (
        <>
          {error ? (
            <SVPressable onPress={refresh}>
              <SVNotice tone="danger" text={error} />
            </SVPressable>
          ) : null}
          {isLoading ? <LoadingLine text="جاري التحميل..." /> : null}
          {crypto.map((operation) => (
            <SVSurface key={text(operation.id)} bordered radius="md">
              <OperationRow
                icon={operationIcon(operation)}
                tone="primary"
                title={operationTitle(operation)}
                lines={operationLines(operation)}
                onPress={() => flow.push("details", { operationId: operation.id })}
              />
            </SVSurface>
          ))}
          {exchanges.length ? (
            <SVText type="section" role="heading">
              المصارفة
            </SVText>
          ) : null}
          {exchanges.map((exchange) => (
            <SVSurface key={text(exchange.id)} bordered radius="md">
              <OperationRow
                icon="swap-horizontal"
                tone="success"
                title={exchange.direction === "usd_to_yer" ? "USD إلى YER" : "YER إلى USD"}
                lines={exchangeLines(exchange)}
              />
            </SVSurface>
          ))}
          {isEmpty ? (
            <SVText color="textMuted" align="center" style={styles.empty}>
              {filter === "all" ? "لا توجد عمليات حتى الآن." : "لا توجد عمليات في هذا القسم."}
            </SVText>
          ) : null}
        </>
      )}
    </CryptoPage>
  );
}

/**
 * The lines under a deposit's or send's title. An entry may be empty, because `OperationRow`
 * leaves such lines out.
 */
function operationLines(operation: CryptoOperation): string[] {
  const { requested_usd, status, currency, network } = operation;
  // Empty parts are removed before joining, so a currency without a network is written without a
  // slash. Without a currency the whole line is dropped below, even if the network is known.
  const place = [currency, network].map(text).filter(Boolean).join(" / ");
  return [
    `${dollarsText(requested_usd)} • ${cryptoStatusLabel(status)}`,
    text(currency) && bidiLtr(place),
    operationMark(operation),
  ];
}

/**
 * The dollar side keeps up to 6 decimals and the other side up to 3. The mark at the end tells
 * apart exchanges with equal amounts and status.
 */
function exchangeLines(exchange: CryptoFxOperation): string[] {
  const { usd_amount, yer_amount, status } = exchange;
  return [
    `${dollarsText(usd_amount)} ↔ ${withUnit(walletNumber(yer_amount, 3))}`,
    cryptoStatusLabel(status),
    operationMark(exchange),
  ];
}

const styles = StyleSheet.create({
  filters: { paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[2] },
  empty: { paddingVertical: SV_SPACE[10] },
});
