/*
 * Checks the shared controls through what a user or a screen reader meets: roles, labels, presses
 * and visible text. The clipboard and the link opener are replaced by spies, so that the tests
 * decide when a call succeeds, fails or stays pending. Tests that depend on elapsed time run on a
 * fake clock and advance it by hand.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import * as clipboard from "../platform/clipboard";
import * as links from "../platform/links";
import { SVButton } from "./SVButton";
import { SVCopyValue } from "./SVCopyValue";
import { SVExternalLinkValue } from "./SVExternalLinkValue";
import { SVNavigationDock, type SVDockItem } from "./SVNavigationDock";

/**
 * Looks the button up anew at each call, so it also fits after a rerender. It throws unless there
 * is exactly one button.
 */
const button = () => screen.getByRole("button");

test("a button that is loading or disabled takes no presses; only the disabled one fades", () => {
  const onPress = jest.fn();
  const { rerender } = render(<SVButton title="دفع" onPress={onPress} />);
  fireEvent.click(button());
  expect(onPress).toHaveBeenCalledTimes(1);

  rerender(<SVButton title="دفع" onPress={onPress} loading />);
  fireEvent.click(button());
  expect(button().getAttribute("aria-disabled")).toBe("true");
  // 0.46 is the opacity of a faded button, as the disabled case below confirms; a loading button
  // must not have it.
  expect(getComputedStyle(button()).opacity).not.toBe("0.46");

  rerender(<SVButton title="دفع" onPress={onPress} disabled />);
  fireEvent.click(button());
  expect(getComputedStyle(button()).opacity).toBe("0.46");
  // Still the one call from the first click, so neither the loading nor the disabled button let a
  // press through.
  expect(onPress).toHaveBeenCalledTimes(1);
});

test("a copy is confirmed for 1200 ms after the last one, and a failed copy never", async () => {
  jest.useFakeTimers();
  // Only the first write is refused. The copies after it use the result that is set further down.
  const write = jest.spyOn(clipboard, "writeClipboard").mockRejectedValueOnce(new Error("refused"));
  render(<SVCopyValue value="  7261849305 " />);
  // The async `act` waits for the promise of the write to settle, so the label is up to date when
  // the next line reads it.
  const copy = () => act(async () => void fireEvent.click(button()));
  const pass = (time: number) => act(async () => jest.advanceTimersByTime(time));

  await copy();
  // After the refused write the label still offers to copy and doesn't claim success.
  expect(button().getAttribute("aria-label")).toBe("نسخ المرجع");

  write.mockResolvedValue(undefined);
  await copy();
  await pass(1000);
  await copy();
  // The first successful copy is now 1000 + 1199 = 2199 ms old and the second 1199 ms. The
  // confirmation can still be there only because the second copy started the 1200 ms again.
  await pass(1199);
  expect(button().getAttribute("aria-label")).toBe("تم النسخ");
  // Brings the second copy to exactly 1200 ms, when the confirmation ends.
  await pass(1);
  expect(button().getAttribute("aria-label")).toBe("نسخ المرجع");
  // The value was rendered with spaces around it; they must not reach the clipboard.
  expect(write).toHaveBeenLastCalledWith("7261849305");
  jest.useRealTimers();
});

test("a press just after the value has changed copies the one that the user aimed at, and confirms nothing", async () => {
  jest.useFakeTimers();
  const write = jest.spyOn(clipboard, "writeClipboard").mockResolvedValue(undefined);
  const { rerender } = render(<SVCopyValue value="771000001" />);
  const copy = () => act(async () => void fireEvent.click(button()));
  // No time passes between this change and the press, so the user can't have seen the new number
  // yet.
  rerender(<SVCopyValue value="771000002" />);
  await copy();
  expect(write).toHaveBeenLastCalledWith("771000001");
  expect(button().getAttribute("aria-label")).toBe("نسخ المرجع");

  // After 600 ms the new value counts as seen, so the next press copies it and is confirmed.
  await act(async () => jest.advanceTimersByTime(600));
  await copy();
  expect(write).toHaveBeenLastCalledWith("771000002");
  expect(button().getAttribute("aria-label")).toBe("تم النسخ");
  jest.useRealTimers();
});

test("screen readers read a reference after its label, as one item", () => {
  render(<SVCopyValue value="7261849305" />);
  expect(screen.getByLabelText("المرجع 7261849305").textContent).toContain("7261849305");
});

test("a value of spaces shows nothing, but the number 0 is shown", () => {
  const { container, rerender } = render(<SVCopyValue value="  " />);
  expect(container.textContent).toBe("");
  // 0 is falsy, so a plain truth test on the value would hide it like the spaces above.
  rerender(<SVCopyValue value={0} label="" />);
  expect(container.textContent).toContain("0");
  expect(button().getAttribute("aria-label")).toBe("نسخ القيمة");
});

test("a link opens once at a time and can be opened again after a failure", async () => {
  // Receives the reject function of the latest call, so the test can let the opening fail when it
  // chooses.
  let fail: (reason: Error) => void = () => undefined;
  // The promise stays pending until `fail` is called, which stands for a link that is still being
  // opened.
  const open = jest
    .spyOn(links, "openLink")
    .mockImplementation(() => new Promise((_resolve, reject) => (fail = reject)));
  render(<SVExternalLinkValue value="HTTPS://Example.com/a" />);
  const link = () => screen.getByRole("link", { name: "فتح الرابط" });

  await act(async () => void fireEvent.click(link()));
  // The first opening is still pending, so this press must do nothing.
  await act(async () => void fireEvent.click(link()));
  // One call for two presses, with the scheme and the host in small letters.
  expect(open.mock.calls).toEqual([["https://example.com/a"]]);

  // The failure ends the pending opening; without that, the next press would be ignored too.
  await act(async () => fail(new Error("no browser")));
  await act(async () => void fireEvent.click(link()));
  expect(open).toHaveBeenCalledTimes(2);
});

test("an invalid address can be copied but not opened", () => {
  render(<SVExternalLinkValue value="ftp://example.com" />);
  const link = screen.getByRole("link", { name: "الرابط غير صالح للفتح" });
  expect(link.getAttribute("aria-disabled")).toBe("true");
  // The copy button doesn't depend on whether the address can be opened.
  expect(screen.getByRole("button", { name: "نسخ الرابط" }).getAttribute("aria-disabled")).not.toBe("true");
});

// The action follows half of the items, rounded up: with 4 items it comes after the second, with 5
// after the third. Without items it stands alone.
test.each([
  [0, ["سريع"]],
  [1, ["1", "سريع"]],
  [4, ["1", "2", "سريع", "3", "4"]],
  [5, ["1", "2", "3", "سريع", "4", "5"]],
])("a dock of %i items has its action in the middle", (count, order) => {
  const items = Array.from({ length: count }, (_, index): SVDockItem => {
    const id = String(index + 1);
    return { id, label: id, icon: "home" };
  });
  const onSelect = jest.fn();
  const { container } = render(
    <SVNavigationDock items={items} activeId="1" onSelect={onSelect} offsetBottom={-20} />,
  );
  // The elements come in document order, so the labels show the order of the items and the action
  // together.
  const controls = [...container.querySelectorAll("[aria-label]")];
  expect(controls.map((control) => control.getAttribute("aria-label"))).toEqual(order);
  // Without items there is no selected tab to press.
  if (!count) return;
  // Pressing the tab that is already active must still report its id.
  fireEvent.click(screen.getByRole("tab", { selected: true }));
  expect(onSelect).toHaveBeenCalledWith("1");
});
