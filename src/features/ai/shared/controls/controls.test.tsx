/*
 * Renders the shared studio controls and checks what a user would see or press, by text, role and
 * label. Most cases render a component once and then rerender it with other props, so a step
 * builds on the state left by the one before it, such as an open list. The status test replaces
 * the clock with fake timers and restores it at its end.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { SILENT } from "../../../../platform/audioTypes";
import { formatMediaTransferProgress } from "./formatMediaTransferProgress";
import { SVAiGenerationStatus } from "./SVAiGenerationStatus";
import { SVAiResultActions } from "./SVAiResultActions";
import { SVAudioTransport } from "./SVAudioTransport";
import { SVCompactSelect } from "./SVCompactSelect";

const nothing = () => undefined;

// Covers clamping, rounding and units: 0.456 rounds to 46%, 1.7 is cut to 100%, 512 / 1024 gives
// 0.5, and 3 * 2 ** 19 bytes are 1.5 times 2 ** 20.
test.each([
  [{ progress: 0.456 }, "46%"],
  [{ progress: 1.7 }, "100%"],
  [{ progress: null, bytesWritten: 0 }, "جارٍ التنزيل…"],
  [{ progress: null, bytesWritten: 512 }, "0.5 ك.ب"],
  [{ bytesWritten: 3 * 2 ** 19 }, "1.5 م.ب"],
  [{ bytesWritten: 2 ** 30 }, "1.0 ج.ب"],
])("the progress %j is shown as %s", (transfer, shown) => {
  expect(formatMediaTransferProgress(transfer)).toBe(shown);
});

test("a sound shows its own position and progress, not those of another one", () => {
  // Seconds are rounded down, so 75.9 reads 1:15, and 130 reads 2:10.
  const status = { ...SILENT, isLoaded: true, playing: true, duration: 130, currentTime: 75.9 };
  const props = { status, onPlay: nothing, onSeek: nothing };
  const { container, rerender } = render(<SVAudioTransport {...props} active phase="playing" />);
  expect(container.textContent).toMatch(/1:15\W*2:10$/);
  expect(screen.getByLabelText("إيقاف الصوت مؤقتًا")).toBeTruthy();

  rerender(<SVAudioTransport {...props} active phase="local_downloading" loadingProgress={0.5} />);
  expect(container.textContent).toContain("جاري تجهيز المقطع للتشغيل… 50%");
  // The error must win over the loading phase: the retry text appears and the spinner goes.
  rerender(<SVAudioTransport {...props} active phase="remote_loading" error="ENOENT" />);
  expect(container.textContent).toContain("اضغط تشغيل للمحاولة مرة أخرى.");
  expect(screen.queryByRole("progressbar")).toBeNull();
  // The same status is passed, but an inactive card must ignore its times as well as the error.
  rerender(<SVAudioTransport {...props} active={false} phase="remote_loading" error="ENOENT" />);
  expect(container.textContent).toMatch(/0:00\W*—:—$/);
});

test("choosing closes the list, and a value of another type doesn't match", () => {
  const onChange = jest.fn();
  const items = [
    { id: 4, title: "أربع ثوانٍ" },
    { id: 6, title: "ست ثوانٍ" },
  ];
  // The value is typed as unknown, so that a string can be set against numeric ids.
  const select = (value: unknown, disabled = false) => (
    <SVCompactSelect<(typeof items)[number], unknown>
      label="المدة"
      {...{ items, value, disabled, onChange }}
    />
  );
  const { rerender } = render(select("4"));
  fireEvent.click(screen.getByText("اختيار"));
  // The string "4" must not select the item whose id is the number 4.
  expect(screen.queryByRole("radio", { checked: true })).toBeNull();
  fireEvent.click(screen.getByText("ست ثوانٍ"));
  expect(onChange).toHaveBeenCalledWith(6);
  expect(screen.queryByText("أربع ثوانٍ")).toBeNull();

  rerender(select(6));
  // The trigger's accessible name is the label and the chosen title joined by a space.
  fireEvent.click(screen.getByRole("button", { name: "المدة ست ثوانٍ", expanded: false }));
  expect(screen.getByText("أربع ثوانٍ")).toBeTruthy();
  // The list was open, and disabling alone must hide it.
  rerender(select(6, true));
  expect(screen.queryByText("أربع ثوانٍ")).toBeNull();
});

test("the status check is offered a minute after the order's start", () => {
  jest.useFakeTimers();
  const check = () => screen.queryByRole("button", { name: "فحص الحالة" });
  // With no usable start time the minute counts from the first render: nothing at 59,999 ms, the
  // button one millisecond later.
  const { rerender } = render(<SVAiGenerationStatus startedAt={NaN} onCheck={nothing} />);
  act(() => jest.advanceTimersByTime(59_999));
  expect(check()).toBeNull();
  act(() => jest.advanceTimersByTime(1));
  expect(check()).toBeTruthy();
  rerender(<SVAiGenerationStatus startedAt={Date.now()} onCheck={nothing} />);
  expect(check()).toBeNull();
  // The order is old enough, but without a handler there is nothing to offer.
  rerender(<SVAiGenerationStatus startedAt={Date.now() - 61_000} />);
  expect(check()).toBeNull();
  // The phone's clock is twenty minutes slow.
  rerender(<SVAiGenerationStatus startedAt={Date.now() + 1_200_000} onCheck={nothing} />);
  // A start in the future must not lengthen the wait to 21 minutes; one minute from now is enough.
  act(() => jest.advanceTimersByTime(60_000));
  expect(check()).toBeTruthy();
  jest.useRealTimers();
});

test("a result only shows the buttons that have a handler", () => {
  const { rerender } = render(<SVAiResultActions />);
  expect(screen.queryByRole("button")).toBeNull();
  // While saving, the first two buttons are disabled and the last stays usable; null means that
  // the attribute is absent.
  rerender(<SVAiResultActions saving onSave={nothing} onShare={nothing} onClose={nothing} />);
  const buttons = screen.getAllByRole("button").map((button) => button.getAttribute("aria-disabled"));
  expect(buttons).toEqual(["true", "true", null]);
});
