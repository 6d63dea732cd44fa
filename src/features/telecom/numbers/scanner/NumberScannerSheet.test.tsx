/*
 * Runs whole scans through the rendered sheet and the web sandbox's camera, from the launch to the
 * result that a caller receives. The scan helper mounts the sheet first, then starts a scan and
 * submits the text for the camera to read.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { changeSandboxSettings } from "../../../../platform/web/sandboxControls";
import { launchTelecomCameraOcr } from "./numberScanner";
import { NumberScannerSheet } from "./NumberScannerSheet";

jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, right: 0, bottom: 0, left: 0 }),
}));

// The permission is set again for each test, since without it the sheet shows no camera and no
// text field.
beforeEach(() => changeSandboxSettings({ cameraPermission: "granted" }));

/** Starts a scan in which the camera reads the text. */
async function scan(text: string, options: Parameters<typeof launchTelecomCameraOcr>[0]) {
  const view = render(<NumberScannerSheet />);
  // Not awaited here, because it settles only when the scan ends. It is handed back inside an
  // object, as an async function would otherwise wait for it.
  const result = launchTelecomCameraOcr({ throttleMs: 5, ...options });
  fireEvent.change(await screen.findByTestId("scanner-text"), { target: { value: text } });
  fireEvent.click(screen.getByText("قراءة"));
  return { result, view };
}

test("returns the number on which the readings agree", async () => {
  // The same text is read again every few milliseconds until three readings agree.
  const { result } = await scan("رقم 771 234 567", { minStableHits: 3 });
  expect(await result).toMatchObject({ ok: true, phone: "771234567" });
  expect(screen.queryByTestId("number-scanner")).toBeNull();
});

test("ends without a number when the time is up", async () => {
  // A reading without numbers never counts as steady, so only the time limit of 60 ms can end this
  // scan.
  const { result } = await scan("لا رقم هنا", { timeoutMs: 60 });
  expect(await result).toMatchObject({ ok: false, cancelled: false, errorCode: "SCAN_TIMEOUT" });
});

test("closing it, or leaving its screen, isn't reported as a failure", async () => {
  const closed = await scan("", {});
  fireEvent.click(screen.getByText("إغلاق"));
  expect(await closed.result).toMatchObject({ cancelled: true });
  // A sheet left mounted would show the second scan too, and the queries would then find two of
  // everything.
  closed.view.unmount();

  const left = await scan("", {});
  left.view.unmount();
  expect(await left.result).toMatchObject({ cancelled: true });
});
