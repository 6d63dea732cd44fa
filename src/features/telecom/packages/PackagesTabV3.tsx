/*
 * Shows the packages of the entered number's network, or the execution lock spot while the number
 * has none. The catalogue hook sits above that choice, so the loaded catalogue stays in place
 * while the number is edited from one network to another.
 */
import { useEffect, useEffectEvent } from "react";
import type { TelecomPolicy } from "../../../services/telecom/policy";
import type { TelecomQueryInfo } from "../line/queryInfo";
import { isUnsupportedPhone } from "../numbers/enteredPhone";
import type { PhoneData } from "../numbers/phoneData";
import type { SetModalConfig } from "../orders/draft";
import { useTelecomCatalog } from "../useTelecomCatalog";
import { ExecutionLockSpot } from "./ExecutionLockSpot";
import { NetworkPackages } from "./NetworkPackages";

export interface PackagesTabV3Props {
  phoneData: PhoneData;
  queryInfo: TelecomQueryInfo;
  setModalConfig: SetModalConfig;
  packageSearchQuery: string;
  onToggleExecutionLock: () => void;
  executionLockFeedback?: "locked" | "unlocked" | "";
  telecomPolicy: TelecomPolicy;
  isNorthMode?: boolean;
  northExchangeRate?: number;
  northEnabled?: boolean;
}

/** The packages of the operator whose number is entered. */
export default function PackagesTabV3(props: PackagesTabV3Props) {
  const { phoneData, onToggleExecutionLock, executionLockFeedback = "" } = props;
  const catalog = useTelecomCatalog();
  // The effect event lets the effect call load without naming it as a dependency. With the empty
  // list the request goes out on mount and not again when the number changes, and it goes out even
  // if no network is known yet.
  const loadOnce = useEffectEvent(() => void catalog.load());
  useEffect(() => loadOnce(), []);

  if (phoneData.network) {
    return <NetworkPackages {...props} network={phoneData.network} catalog={catalog} />;
  }
  return (
    <ExecutionLockSpot
      isUnsupported={isUnsupportedPhone(phoneData.phone)}
      feedback={executionLockFeedback}
      onToggle={onToggleExecutionLock}
    />
  );
}
