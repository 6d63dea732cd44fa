/*
 * Imports ./ota for its side effects and checks what visibility changes make it report to the
 * recovery module.
 */
import { getNativeModule } from "../../../platform/nativeModules";
import type { OtaRecovery } from "./otaController";
import { recordOtaStartup, recordOtaStartupFailure } from "./startupFailure";
import "./ota";

// The factory returns one shared object, so the test sees the calls that ./ota makes.
jest.mock("../../../platform/nativeModules", () => {
  const recovery = { setInFrontAsync: jest.fn(async () => undefined) };
  return { getNativeModule: () => recovery };
});

const { setInFrontAsync } = getNativeModule("SarvoOtaRecovery") as OtaRecovery;

function turnTo(state: "hidden" | "visible") {
  jest.spyOn(document, "visibilityState", "get").mockReturnValue(state);
  document.dispatchEvent(new Event("visibilitychange"));
}

it("who leaves before anything is drawn says nothing against new scripts, unless they hang or have failed", () => {
  const leave = (isInnocent: boolean) => {
    turnTo("visible");
    expect(setInFrontAsync).toHaveBeenLastCalledWith(true);
    turnTo("hidden");
    expect(setInFrontAsync).toHaveBeenLastCalledWith(!isInnocent);
  };
  // The order matters, as the recorded startup states add up: innocent at first, guilty once a
  // minute has passed, innocent after opening, and guilty again after a failure although the app
  // has opened.
  leave(true);
  const clock = jest.spyOn(Date, "now").mockReturnValue(Date.now() + 60_000);
  leave(false);
  recordOtaStartup();
  leave(true);
  recordOtaStartupFailure();
  leave(false);
  clock.mockRestore();
});
