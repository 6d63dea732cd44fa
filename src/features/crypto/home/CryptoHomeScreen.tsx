/*
 * Loads the balances and the latest operations together and shows them with the shortcuts to other
 * wallet screens. A press on a shortcut or an operation becomes a push on the flow, and a press on
 * the error notice loads again. Mounting the screen also starts the warming of the service
 * catalogs.
 */
import { useEffect } from "react";
import { SVNotice, SVPressable } from "../../../ui";
import { warmCryptoServiceCatalogs } from "../currencies/rememberedServices";
import type { CryptoScreenProps } from "../flow/cryptoFlow";
import { CryptoPage } from "../parts/CryptoPage";
import { useMovedMoney, useWalletLoad } from "../parts/useWalletLoad";
import { getCryptoV2Balances, getCryptoV2Operations, getCryptoV2Services } from "../wallet/queries";
import { ActionRail } from "./ActionRail";
import { Portfolio } from "./Portfolio";
import { RecentOperations } from "./RecentOperations";

const RECENT = 5;

/**
 * The two requests run at the same time. If either fails the whole load fails, so a result never
 * holds balances without operations.
 */
async function loadHome({ force }: { force: boolean }) {
  const [balances, operations] = await Promise.all([
    getCryptoV2Balances({ force }),
    getCryptoV2Operations({ limit: RECENT, force }),
  ]);
  return { balances, recent: operations.crypto };
}

/** The wallet's balances, its actions and the latest operations. */
export function CryptoHomeScreen({ navigation, flow }: CryptoScreenProps) {
  const { data, error, isLoading, isRefreshing, refresh, update } = useWalletLoad(
    loadHome,
    "تعذر تحديث الأرصدة.",
  );

  useMovedMoney(update);
  // void discards the promise, since React expects an effect to return nothing or a cleanup
  // function.
  useEffect(() => void warmCryptoServiceCatalogs((kind) => getCryptoV2Services(kind)), []);

  // Back goes to the app's navigation here and not to the flow, whose goBack only returns false at
  // the first screen of its stack.
  return (
    <CryptoPage
      title="المحفظة الرقمية"
      onBack={navigation.goBack}
      isRefreshing={isRefreshing}
      onRefresh={refresh}
    >
      {() => (
        <>
          <Portfolio balances={data?.balances ?? null} />
          <ActionRail onOpen={flow.push} />
          {error ? (
            <SVPressable onPress={refresh}>
              <SVNotice tone="danger" icon="warning" text={`${error} — اضغط للمحاولة`} />
            </SVPressable>
          ) : null}
          <RecentOperations
            operations={data?.recent ?? null}
            isLoading={isLoading}
            onOpenAll={() => flow.push("operations")}
            onOpen={(operationId) => flow.push("details", { operationId })}
          />
        </>
      )}
    </CryptoPage>
  );
}
