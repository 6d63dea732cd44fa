/*
 * Checks how a native module is looked up by name and how its events are subscribed to. The lookup
 * runs against the sandbox settings, the events against a small fake module.
 */
import { getNativeModule, onNativeEvent } from "./nativeModules";
import { changeSandboxSettings } from "./web/sandboxControls";

test("returns the browser's stand-ins unless they are switched off", () => {
  expect(getNativeModule("SarvoNumberScanner")).toHaveProperty("startScannerAsync");

  // The same name was found just before, so the setting must take effect without a reload.
  changeSandboxSettings({ missingModules: ["SarvoNumberScanner"] });
  expect(getNativeModule("SarvoNumberScanner")).toBeNull();
  expect(getNativeModule("SarvoSecureSession")).not.toBeNull();
});

test("calls the listener until it is unsubscribed, and accepts a module without events", () => {
  const listeners = new Set<(payload: unknown) => void>();
  const module = {
    addListener(_event: string, listener: (payload: unknown) => void) {
      listeners.add(listener);
      return { remove: () => listeners.delete(listener) };
    },
  };
  const heard: unknown[] = [];
  const stop = onNativeEvent(module, "progress", (payload) => heard.push(payload));
  listeners.forEach((listener) => listener(1));
  stop();
  listeners.forEach((listener) => listener(2));
  expect(heard).toEqual([1]);
  // The last pair of brackets calls the returned function, so unsubscribing is covered too.
  expect(() => onNativeEvent({}, "progress", () => undefined)()).not.toThrow();
});
