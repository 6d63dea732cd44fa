/*
 * Creates the wallet's own navigator and draws the top entry of its stack, with the loading card
 * in its place while a move is pending.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { getAccountScope } from "../../../services/session/accountScope";
import { createCryptoFlow, noteShownFlow } from "./cryptoFlow";
import { CryptoRouteFeedback } from "./CryptoRouteFeedback";
import { CRYPTO_ROUTES } from "./routes";

/** The dollar wallet: one route of the app with a stack of screens of its own, for one account. */
export function CryptoFlowScreen({ navigation }: ScreenProps) {
  const { userInfo } = useApp();
  // Another account scope changes the key, so the old stack is discarded together with its
  // component.
  return <CryptoFlow key={getAccountScope(userInfo)} navigation={navigation} />;
}

function CryptoFlow({ navigation }: ScreenProps) {
  const [{ store, flow, cancel }] = useState(createCryptoFlow);
  const { stack, pending } = useSyncExternalStore(store.subscribe, store.snapshot);
  useNavigationBackLayer(navigation, flow.goBack);
  // Stops a move that is still waiting for its frame when the wallet closes.
  useEffect(() => cancel, [cancel]);
  useEffect(() => noteShownFlow(flow), [flow]);

  if (pending) return <CryptoRouteFeedback entry={pending} onCancel={cancel} />;
  const { name, params } = stack.at(-1)!;
  const Screen = CRYPTO_ROUTES[name].screen;
  // The key follows the depth, so going back from depth 3 to 2 builds the screen anew even if both
  // entries use the same component.
  return <Screen key={stack.length} navigation={navigation} flow={flow} params={params} />;
}
