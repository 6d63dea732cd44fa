import { getNativeModule } from "../../../platform/nativeModules";
import type { OtaRecovery } from "./otaController";
import { recordOtaStartupFailure } from "./startupFailure";
import "./ota";

jest.mock("../../../platform/nativeModules", () => {
  const recovery = { setInFrontAsync: jest.fn(async () => undefined) };
  return { getNativeModule: () => recovery };
});

const { setInFrontAsync } = getNativeModule("SarvoOtaRecovery") as OtaRecovery;

function turnTo(state: "hidden" | "visible") {
  jest.spyOn(document, "visibilityState", "get").mockReturnValue(state);
  document.dispatchEvent(new Event("visibilitychange"));
}

it("who leaves before anything is drawn says nothing against new scripts, unless they have failed", () => {
  turnTo("hidden");
  expect(setInFrontAsync).toHaveBeenLastCalledWith(false);
  turnTo("visible");
  expect(setInFrontAsync).toHaveBeenLastCalledWith(true);

  recordOtaStartupFailure();
  turnTo("hidden");
  expect(setInFrontAsync).toHaveBeenLastCalledWith(true);
});
