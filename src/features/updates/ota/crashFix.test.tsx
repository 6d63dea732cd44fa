/*
 * Runs the crash screen's hook against a mocked controller, but with the real store and the real
 * tracking of open work. An order is open from the start, so the update that the check finds has
 * to wait until the order ends.
 */
import { act, render, screen } from "@testing-library/react";
import { Text } from "react-native";
import { createStore } from "../../../lib/store";
import { beginWork } from "../../../services/workUnderWay";
import { useCrashFix } from "./crashFix";

const mockStore = createStore({ status: "idle", lastReason: "", nextCheckAt: null });
const mockCheck = jest.fn(async (_request: object) => ({ status: "available" }));
const mockApply = jest.fn(async () => true);

jest.mock("./ota", () => ({
  confirmOtaHealth: async () => undefined,
  otaController: {
    // Jest moves this mock above the constants, so they may be read only when a method is called.
    snapshot: () => mockStore.snapshot(),
    subscribe: (listener: () => void) => mockStore.subscribe(listener),
    check: (request: object) => mockCheck(request),
    apply: () => mockApply(),
  },
}));

const Crash = () => <Text>{useCrashFix() || "-"}</Text>;
/**
 * The timer fires after the pending promise steps, so the hook's whole chain has run by then.
 */
const settle = () => act(async () => void (await new Promise((resolve) => setTimeout(resolve))));

it("after a crash the app checks for an update at once, and restarts on it once no order is open", async () => {
  jest.spyOn(console, "info").mockImplementation(() => undefined);
  const endOrder = beginWork();
  render(<Crash />);
  await settle();
  expect(mockCheck).toHaveBeenCalledWith(expect.objectContaining({ force: true }));
  expect(mockApply).not.toHaveBeenCalled();

  act(() => mockStore.update({ status: "downloading" }));
  expect(screen.getByText(/أبقِ التطبيق مفتوحًا/)).toBeTruthy();
  endOrder();
  await settle();
  expect(mockApply).toHaveBeenCalledTimes(1);
});
