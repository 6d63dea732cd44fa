import { useState } from "react";
import type { RechargeMode } from "../../../services/telecom/policy";
import { getRechargeModeByKey, resolveRechargeModeSelection } from "../../../services/telecom/quotes";
import { usePhoneChange } from "../numbers/usePhoneChange";

/** The agent's choice for the number among the offered modes. A single one is chosen automatically. */
export function useRechargeMode(modes: readonly RechargeMode[], phone: string) {
  const [chosenKey, chooseMode] = useState("");
  usePhoneChange(phone, (isNextNumber) => isNextNumber && chooseMode(""));
  const modeKey = resolveRechargeModeSelection(modes, chosenKey);
  // If a mode disappears and comes back, the agent has to choose it again.
  if (modeKey !== chosenKey) chooseMode(modeKey);
  return { mode: getRechargeModeByKey(modes, modeKey), modeKey, chooseMode };
}
