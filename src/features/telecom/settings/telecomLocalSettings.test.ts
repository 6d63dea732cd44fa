/*
 * Checks how the stored switch is read, written and passed to a mounted hook. The tests share one
 * storage key, which is removed before each of them, so a test that stores nothing starts from the
 * default, true. The last test drives the hook through the app event, with and without a payload.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { appEvents } from "../../../lib/appEvents";
import { storage } from "../../../platform/storage";
import {
  loadTelecomLocalSettings,
  saveTelecomLocalSettings,
  TELECOM_LOCAL_SETTINGS_EVENT,
} from "./telecomLocalSettings";
import { useTelecomLocalSettingsState } from "./useTelecomLocalSettingsState";

const KEY = "telecom.ymAutoQueryEnabled";

beforeEach(() => storage.removeItem(KEY));

test.each([
  ["0", false],
  ["false", false],
  ["1", true],
  ["nonsense", true],
])("a stored %j is read as %j", async (stored, ymAutoQueryEnabled) => {
  await storage.setItem(KEY, stored);
  expect(await loadTelecomLocalSettings()).toEqual({ ymAutoQueryEnabled });
});

test("saving nothing writes the current value back", async () => {
  expect(await saveTelecomLocalSettings({})).toEqual({ ymAutoQueryEnabled: true });
  expect(await storage.getItem(KEY)).toBe("true");
});

test("an open screen shows the settings that another one has saved", async () => {
  const { result } = renderHook(useTelecomLocalSettingsState);
  expect(result.current).toEqual({
    telecomLocalSettings: { ymAutoQueryEnabled: true },
    telecomLocalSettingsReady: false,
  });

  // The announced record is newer than the read that the screen has just begun.
  act(() => appEvents.emit(TELECOM_LOCAL_SETTINGS_EVENT, { ymAutoQueryEnabled: false }));
  expect(result.current.telecomLocalSettingsReady).toBe(true);
  // Gives the hook's own read time to finish. The store is empty, so that read would yield true; a
  // value that is still false shows that its result was dropped.
  await act(() => loadTelecomLocalSettings());
  expect(result.current.telecomLocalSettings.ymAutoQueryEnabled).toBe(false);

  // Without a payload the hook reads the store again and falls back to true.
  act(() => appEvents.emit(TELECOM_LOCAL_SETTINGS_EVENT));
  await waitFor(() => expect(result.current.telecomLocalSettings.ymAutoQueryEnabled).toBe(true));
});
