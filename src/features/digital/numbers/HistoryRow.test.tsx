/*
 * Checks that a code arriving for one order briefly blocks presses on another order's row. The row
 * is rendered once and its props never change, so the block has to reach it by another way than
 * its props. The studio runs outside React and gets the code from a mocked refresh.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import * as clipboard from "../../../platform/clipboard";
import { API } from "../../../services/api";
import { HistoryRow } from "./HistoryRow";
import { createStudio } from "./studio/useVirtualNumberStudio";

// The test is about the real timing, so the module must not be replaced by a mock here.
jest.unmock("../../../ui/justShown");

test("an earlier number neither opens nor gives its code for 1.5 s after a new code has arrived", async () => {
  jest.useFakeTimers();
  const open = jest.fn();
  const copy = jest.spyOn(clipboard, "writeClipboard").mockResolvedValue(undefined);
  const earlier = { id: "1", status: "received", smsCode: "123456" };
  render(<HistoryRow order={earlier} shownId="2" isLeftToAgent={false} onPress={open} />);
  const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  // Clicks both the row and its copy button and returns the totals so far, as opens and then
  // copies. Ending at [1, 1] means that the earlier clicks did nothing.
  const pressAll = async () => {
    await act(async () => screen.getAllByRole("button").forEach((button) => fireEvent.click(button)));
    return [open, copy].map(({ mock }) => mock.calls.length);
  };
  await wait(600);

  // `open` also serves as `showOrders`, so a call from the studio would be counted too.
  const studio = createStudio({ scope: "session", showOrders: open });
  studio.open();
  studio.setActiveOrder({ id: "2", status: "waiting_sms" });
  const order = { id: "2", status: "received", smsCode: "654321" };
  jest.spyOn(API, "virtualNumbersRefresh").mockResolvedValueOnce({ success: true, order });
  await act(() => studio.refreshOrder("2"));
  await wait(1499);
  expect(await pressAll()).toEqual([0, 0]);
  await wait(1);
  expect(await pressAll()).toEqual([1, 1]);
  jest.useRealTimers();
});
