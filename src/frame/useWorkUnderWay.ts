import { useEffect } from "react";
import { beginWork } from "../services/workUnderWay";

/** While active, an order of this screen runs or its outcome is still to be read: no sign-out or update comes between. */
export function useWorkUnderWay(isActive: boolean): void {
  useEffect(() => (isActive ? beginWork() : undefined), [isActive]);
}
