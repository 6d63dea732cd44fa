import { useState } from "react";
import type { RechargeMode } from "../../../services/telecom/policy";
import { getRechargeModeByKey, resolveRechargeModeSelection } from "../../../services/telecom/quotes";

/** The agent's choice among the modes on offer; a single one needs no choosing. */
export function useRechargeMode(modes: readonly RechargeMode[]) {
  const [chosenKey, chooseMode] = useState("");
  const modeKey = resolveRechargeModeSelection(modes, chosenKey);
  // A mode that is no longer offered has to be chosen again, even when it comes back.
  if (modeKey !== chosenKey) chooseMode(modeKey);
  return { mode: getRechargeModeByKey(modes, modeKey), modeKey, chooseMode };
}
