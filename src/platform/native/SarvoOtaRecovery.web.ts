/*
 * Answers from the sandbox settings and two update ids in localStorage, which outlive a reload of
 * the page. A downloaded update counts as pending until markHealthyAsync stores its id.
 */
import { EMBEDDED_UPDATE_ID, runningUpdateId } from "../web/runningUpdate";
import { sandboxSettings } from "../web/sandboxControls";

const HEALTHY_KEY = "sarvo-healthy-update";
const STAGED_KEY = "sarvo-staged-update";

/** Stand-in for the module that remembers which updates were started and which of them work. */
export const SarvoOtaRecovery = {
  async getStateAsync() {
    const { otaRecovery } = sandboxSettings();
    const updateId = runningUpdateId();
    // One marked id is kept at a time: with u1 stored and u2 running, the state is pending until
    // u2 is marked.
    const isHealthy = updateId === EMBEDDED_UPDATE_ID || localStorage.getItem(HEALTHY_KEY) === updateId;
    return {
      embeddedOnly: otaRecovery === "embedded-only",
      pending: otaRecovery === "pending" || !isHealthy,
      rejected: JSON.stringify(otaRecovery === "rejects" ? [localStorage.getItem(STAGED_KEY)] : []),
    };
  },

  async markHealthyAsync(updateId: string) {
    localStorage.setItem(HEALTHY_KEY, updateId);
  },

  async stageActivationAsync(updateId: string) {
    // Thrown before the write, so an id that was staged earlier stays.
    if (sandboxSettings().otaRecovery === "staging-fails") throw new Error("OTA_STAGING_FAILED");
    localStorage.setItem(STAGED_KEY, updateId);
  },
};
