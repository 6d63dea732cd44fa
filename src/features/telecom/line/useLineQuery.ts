/*
 * Runs the operator query for the number in the field and reports its progress through
 * setQueryInfo, while the state itself belongs to the caller. A query goes from loading to success
 * or error, and the turn it took with startQuery decides whether its answer may still be written.
 * The effect that forgets another line stands before the automatic one: if the reset came second,
 * it would wipe the loading state of the query just started.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { useLatestOnly } from "../../../frame/useLatestOnly";
import { dismissKeyboard } from "../../../platform/keyboard";
import { subscribeOperationsMutations } from "../../../services/operations/mutations";
import { isTelecomQueryAllowed } from "../../../services/telecom/operators";
import { hapticLight } from "../../../ui/haptics";
import { isComplete, type PhoneData } from "../numbers/phoneData";
import { useTelecomLocalSettingsState } from "../settings/useTelecomLocalSettingsState";
import { IDLE_QUERY, type TelecomQueryInfo } from "./queryInfo";
import { queryLine } from "./queryLine";

interface LineQueryOptions {
  phoneData: PhoneData;
  isPackagesTab: boolean;
  queryInfo: TelecomQueryInfo;
  setQueryInfo: (queryInfo: TelecomQueryInfo) => void;
}

/** Queries the line in the field: automatically on the packages tab, and with the field's button. */
export function useLineQuery({ phoneData, isPackagesTab, queryInfo, setQueryInfo }: LineQueryOptions) {
  const { phone, network } = phoneData;
  const { telecomLocalSettings, telecomLocalSettingsReady } = useTelecomLocalSettingsState();
  const startQuery = useLatestOnly();
  const [phoneAskedByHand, setPhoneAskedByHand] = useState("");

  async function runSilentQuery(): Promise<void> {
    // Also ends a press of the button when the operator is unknown or the number may not be
    // queried; queryInfo then stays as it is.
    if (!network || !isTelecomQueryAllowed(phone, network)) return;
    const isLatest = startQuery();
    setQueryInfo({ ...IDLE_QUERY, state: "loading", phone });
    const answer = await queryLine(phone, network);
    if (isLatest()) setQueryInfo(answer);
  }

  function resetQueryInfo(): void {
    // Takes a turn without using its check, so that an answer still under way is no longer the
    // latest and can't refill the cleared state.
    startQuery();
    setQueryInfo(IDLE_QUERY);
  }

  // A package shortcut queries its number before it enters it.
  const forgetOtherLine = useEffectEvent(() => {
    if (queryInfo.phone !== phone) resetQueryInfo();
  });
  useEffect(() => forgetOtherLine(), [phone]);

  async function handleManualQuery(): Promise<void> {
    dismissKeyboard();
    hapticLight();
    setPhoneAskedByHand(phone);
    await runSilentQuery();
    // Clears only its own mark: if the agent has meanwhile asked about another number, that one
    // stays marked.
    setPhoneAskedByHand((asked) => (asked === phone ? "" : asked));
  }

  const isAutomatic =
    telecomLocalSettingsReady &&
    telecomLocalSettings.ymAutoQueryEnabled &&
    isPackagesTab &&
    network === "ym" &&
    isComplete(phoneData);
  const queryAutomatically = useEffectEvent(runSilentQuery);
  // Once per number and visit to the tab.
  useEffect(() => {
    if (isAutomatic) void queryAutomatically();
  }, [isAutomatic, phone]);

  // A sale changes the line's balance, and a loan that was paid off with a package must not be paid again.
  const followSale = useEffectEvent((soldTo: string) => {
    // A sale without a phone counts for whichever line was queried; with nothing queried there is
    // nothing to refresh.
    if (queryInfo.state === "idle" || (soldTo && soldTo !== queryInfo.phone)) return;
    if (isAutomatic) void runSilentQuery();
    else resetQueryInfo();
  });
  useEffect(
    () =>
      subscribeOperationsMutations((sale) => {
        if (sale.category === "telecom") followSale(sale.phone);
      }),
    [],
  );

  // An automatic query leaves isQuerying false, because only a press of the button marks the
  // number.
  return {
    isQuerying: queryInfo.state === "loading" && phoneAskedByHand === phone,
    startQuery,
    handleManualQuery,
  };
}
