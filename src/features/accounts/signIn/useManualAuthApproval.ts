/*
 * Gives a component its own approval flow, created once and kept across renders, loads the stored
 * request after mounting and renders again whenever the store changes.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { createApprovalFlow } from "./approvalFlow";

export function useManualAuthApproval() {
  const [flow] = useState(createApprovalFlow);
  const state = useSyncExternalStore(flow.store.subscribe, flow.store.snapshot);
  useEffect(() => {
    void flow.load();
  }, [flow]);
  return {
    ...state,
    begin: flow.begin,
    check: flow.check,
    clear: flow.clear,
    hide: flow.hide,
    show: flow.show,
  };
}
