import { useState } from "react";
import type { RechargeMode } from "../../../services/telecom/policy";
import { getRechargeModeByKey, resolveRechargeModeSelection } from "../../../services/telecom/quotes";

/** The agent's choice among the offered modes. A single one is chosen automatically. */
export function useRechargeMode(modes: readonly RechargeMode[]) {
  const [chosenKey, chooseMode] = useState("");
  const modeKey = resolveRechargeModeSelection(modes, chosenKey);
  // If a mode disappears and comes back, the agent has to choose it again.
  if (modeKey !== chosenKey) chooseMode(modeKey);
  return { mode: getRechargeModeByKey(modes, modeKey), modeKey, chooseMode };
}
