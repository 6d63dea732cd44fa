import { useApp } from "../../../../frame/AppContext";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { getAccountScope } from "../../../../services/session/accountScope";
import { createMediaTransfers, type AiTransferOptions } from "./mediaTransfers";

/** A screen's saves and shares. Leaving the screen or changing the account cancels them. */
export function useAiMediaTransfer(options: AiTransferOptions = {}) {
  const scope = getAccountScope(useApp().userInfo);
  const [{ states }, { run, cancel }] = useOwnedStore(scope, () => createMediaTransfers(options));
  return { states, run, cancel };
}
