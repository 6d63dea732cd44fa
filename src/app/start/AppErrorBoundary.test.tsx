/*
 * Makes a component fail inside each of the two error boundaries, then tries to confirm the
 * running update as healthy. The failure must be recorded once, and the native module must never
 * be told that the update is healthy.
 */
import { act, render } from "@testing-library/react";
import { confirmOtaHealth } from "../../features/updates/ota/ota";
import type { OtaRecovery } from "../../features/updates/ota/otaControllerTypes";
import { OtaAcceptanceProbe } from "../../features/updates/ota/OtaEngine";
import * as startupFailure from "../../features/updates/ota/startupFailure";
import { getNativeModule } from "../../platform/nativeModules";
import { ErrorBoundary } from "../navigation/ErrorBoundary";
import { AppErrorBoundary } from "./AppErrorBoundary";

// Jest moves `jest.mock` above the imports, so the factory creates its own data instead of using
// constants of this module.
jest.mock("../../platform/updatesEngine", () => {
  const metadata = { svAcceptance: "true", svAcceptanceScenario: "unhealthy-startup" };
  return { updatesEngine: { isEnabled: true, updateId: "broken", manifest: { metadata } } };
});
jest.mock("../../platform/nativeModules", () => {
  // One object serves all calls of `getNativeModule`, so the mock checked at the end is the one
  // the app code was given.
  const recovery = { getStateAsync: async () => ({ pending: true }), markHealthyAsync: jest.fn() };
  return { getNativeModule: () => recovery };
});
jest.mock("../../platform/storage", () => ({ storage: { setItem: async () => undefined } }));
jest.mock("./CrashScreen", () => ({ CrashScreen: () => null }));

test.each([
  ["the app", AppErrorBoundary],
  ["a screen", ErrorBoundary],
])("an update that fails to draw %s is never confirmed as healthy", async (_what, Boundary) => {
  for (const level of ["info", "error"] as const) jest.spyOn(console, level).mockImplementation();
  // The spy may still exist from the previous row, so its calls are cleared and the count of one
  // belongs to this row alone.
  const recordFailure = jest.spyOn(startupFailure, "recordOtaStartupFailure").mockClear();
  const broken = (
    <Boundary>
      <OtaAcceptanceProbe />
    </Boundary>
  );
  await act(async () => void render(broken));
  expect(recordFailure).toHaveBeenCalledTimes(1);
  // The order matters: the confirmation has to come after the failed render.
  await confirmOtaHealth();
  const { markHealthyAsync } = getNativeModule("SarvoOtaRecovery") as OtaRecovery;
  expect(markHealthyAsync).not.toHaveBeenCalled();
});
