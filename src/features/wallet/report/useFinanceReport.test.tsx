import { act, renderHook } from "@testing-library/react";
import { sharePdf } from "../../../files/sharePdf";
import { API } from "../../../services/api";
import type { ReplyEnvelope } from "../../../services/replies";
import { useFinanceReport } from "./useFinanceReport";

jest.mock("../../../files/sharePdf", () => ({ sharePdf: jest.fn(async () => undefined) }));

it.each([
  ["is shared", false, 1],
  ["is not shared over what came after the log was left", true, 0],
])("a report whose last page comes late %s", async (_what, isLeft, shared) => {
  jest.mocked(sharePdf).mockClear();
  let answer: (reply: ReplyEnvelope) => void = () => undefined;
  jest.spyOn(API, "financeReport").mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { result, unmount } = renderHook(() => useFinanceReport({ unique_id: "report-1" }));
  act(() => result.current.exportReport());
  if (isLeft) unmount();
  await act(async () => answer({ success: true, items: [], summary: { count: 0 } }));
  expect(sharePdf).toHaveBeenCalledTimes(shared);
});
