/*
 * Tests the report hook with the server call and the PDF sharing replaced: an export that ends
 * after the log was left must share nothing, and a shown report is reused until the operations
 * change.
 */
import { act, renderHook } from "@testing-library/react";
import { sharePdf } from "../../../files/sharePdf";
import { API } from "../../../services/api";
import { normalizeServerOperation } from "../../../services/operations/ledger";
import type { ReplyEnvelope } from "../../../services/replies";
import { useFinanceReport } from "./useFinanceReport";

jest.mock("../../../files/sharePdf", () => ({ sharePdf: jest.fn(async () => undefined) }));

it.each([
  ["is shared", false, 1],
  ["is not shared over what came after the log was left", true, 0],
])("a report whose last page comes late %s", async (_what, isLeft, shared) => {
  jest.mocked(sharePdf).mockClear();
  // Holds the promise's `resolve`, so the test decides when the reply arrives, before or after
  // unmounting.
  let answer: (reply: ReplyEnvelope) => void = () => undefined;
  jest.spyOn(API, "financeReport").mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { result, unmount } = renderHook(() => useFinanceReport({ unique_id: "report-1" }, []));
  act(() => result.current.exportReport());
  if (isLeft) unmount();
  await act(async () => answer({ success: true, items: [], summary: { count: 0 } }));
  expect(sharePdf).toHaveBeenCalledTimes(shared);
});

it("a report is kept until the log's operations change", async () => {
  const countOf = (count: number) => ({ success: true, items: [], summary: { count } });
  const ask = jest.spyOn(API, "financeReport").mockResolvedValue(countOf(1));
  const { result, rerender } = renderHook(({ operations }) => useFinanceReport(null, operations), {
    initialProps: { operations: [normalizeServerOperation({ uid: "a" })] },
  });
  const show = () => act(async () => result.current.showReport());
  // Only the recorded calls are cleared; the fake keeps its answer of 1.
  ask.mockClear();
  await show();
  await show();
  expect(ask).toHaveBeenCalledTimes(1);

  ask.mockResolvedValue(countOf(2));
  // The choices and so the query stay the same. The new array alone makes the kept report
  // outdated, so the count of 2 is fetched.
  rerender({ operations: [normalizeServerOperation({ uid: "a", status: "refunded" })] });
  await show();
  expect(result.current.report?.summary).toEqual({ count: 2 });
});
