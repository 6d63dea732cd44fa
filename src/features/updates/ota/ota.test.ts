/*
 * Checks what the recovery module is told when the app leaves the screen or returns to it. Changes
 * of the document's visibility reach the real listener in ota.ts. The steps depend on their order:
 * a fresh start, one that is a minute old, an opened app and a failed one.
 */
import { render } from "@testing-library/react";
import { createElement } from "react";
import { getNativeModule } from "../../../platform/nativeModules";
import type { OtaRecovery } from "./otaControllerTypes";
import { OtaEngine } from "./OtaEngine";
import { recordOtaStartupFailure } from "./startupFailure";

jest.mock("../../../platform/nativeModules", () => {
  // One shared object, so that the test sees the calls made by ota.ts.
  const recovery = { setInFrontAsync: jest.fn(async () => undefined) };
  return { getNativeModule: () => recovery };
});
jest.mock("../../../frame/AppContext", () => ({ useApp: () => ({ appReady: true }) }));
jest.mock("./runOtaChecks", () => ({ runOtaChecks: () => () => undefined }));

const { setInFrontAsync } = getNativeModule("SarvoOtaRecovery") as OtaRecovery;

function setVisibility(state: "hidden" | "visible") {
  jest.spyOn(document, "visibilityState", "get").mockReturnValue(state);
  document.dispatchEvent(new Event("visibilitychange"));
}

it("closing the app doesn't count against a new update, unless that hangs or has failed", () => {
  const leave = (isInnocent: boolean, hasOpened: boolean) => {
    setVisibility("visible");
    expect(setInFrontAsync).toHaveBeenLastCalledWith(true, hasOpened);
    setVisibility("hidden");
    // If leaving isn't innocent, no call is made, and the last one is still that with true.
    expect(setInFrontAsync).toHaveBeenLastCalledWith(!isInnocent, hasOpened);
  };
  leave(true, false);
  const clock = jest.spyOn(Date, "now").mockReturnValue(Date.now() + 60_000);
  leave(false, false);
  // The page is still hidden here, so the component itself reports the absence.
  render(createElement(OtaEngine));
  expect(setInFrontAsync).toHaveBeenLastCalledWith(false, true);
  recordOtaStartupFailure();
  leave(false, true);
  clock.mockRestore();
});
