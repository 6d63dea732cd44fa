/*
 * Tests how the visible list depends on the clock and how older pages are requested. Time is faked
 * in Yemen's hours, so at(10, 22) is 19:00 UTC on the 10th. The feed is a plain object, which
 * leaves the ledger out.
 */
import { act, renderHook } from "@testing-library/react";
import { emptySnapshot } from "../../../services/operations/list";
import { normalizeServerOperation } from "../../../services/operations/ledger";
import type { OperationsFeed } from "./useOperationsFeed";
import { useOperationsList } from "./useOperationsList";

/** By Yemen's clock. */
const at = (day: number, hour: number, minute = 0) => Date.UTC(2025, 2, day, hour - 3, minute);
const sale = normalizeServerOperation({ uid: "evening", ts: at(10, 22), target: "771234567" });

const feedOf = (details: Partial<OperationsFeed>) =>
  ({ ...emptySnapshot, items: [sale], loadingMore: false, ...details }) as OperationsFeed;

/**
 * Imitates leaving and reopening the app: one event while the page counts as hidden, one after the
 * real value is back.
 */
function returnToApp() {
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  document.dispatchEvent(new Event("visibilitychange"));
  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
}

afterEach(() => jest.useRealTimers());

it.each([
  ["at midnight", () => jest.advanceTimersByTime(60_000)],
  [
    "if the app comes back the next morning",
    () => {
      // Moves the clock without running timers, so the list can change just through the return to
      // the app.
      jest.setSystemTime(at(11, 8));
      returnToApp();
    },
  ],
])("begins the new day %s", (_case, pass) => {
  // One minute before midnight: the 60 seconds of the first case reach exactly 00:00, and the sale
  // of 22:00 then belongs to yesterday.
  jest.useFakeTimers({ now: at(10, 23, 59) });
  const feed = feedOf({});
  const { result } = renderHook(() => useOperationsList(feed));
  expect(result.current.visible).toHaveLength(1);
  act(() => void pass());
  expect(result.current.visible).toEqual([]);
});

it("asks for long pages only during a search", async () => {
  jest.useFakeTimers({ now: at(10, 23) });
  const loadMore = jest.fn(async () => emptySnapshot);
  const feed = feedOf({ hasMore: true, loadMore });
  const { result } = renderHook(() => useOperationsList(feed));
  await act(async () => result.current.showOlder());
  act(() => result.current.changeFilters({ search: "771" }));
  await act(async () => result.current.showOlder());
  // One call per press: the empty snapshot has no further pages, which ends the search loop.
  expect(loadMore.mock.calls).toEqual([[false], [true]]);
});
