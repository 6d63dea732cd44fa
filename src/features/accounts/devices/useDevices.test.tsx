/*
 * Checks that useDevices raises no alert when the reply to a device action arrives after the
 * session was cleared.
 */
import { act, renderHook } from "@testing-library/react";
import { alertQueue } from "../../../platform/alert";
import { API } from "../../../services/api";
import type { ReplyEnvelope } from "../../../services/replies";
import { clearAuthSessionAsync } from "../../../services/session/secureSession";
import { useDevices } from "./useDevices";

it("shows no result of a device action after the account has signed out", async () => {
  const request = jest.spyOn(API, "workerRequest").mockResolvedValue({ success: true, devices: [] });
  const { result } = renderHook(() => useDevices({ logoutAfter: jest.fn() }));
  // Lets the fetch made on mount finish, so that the one-time answer set below goes to the
  // action's request.
  await act(async () => undefined);

  let answer: (reply: ReplyEnvelope) => void = () => undefined;
  request.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  act(() => void result.current.run({ mark: "a", change: "revoke", notice: "تم تسجيل خروج الجهاز." }));
  // The session is cleared before the reply resolves, so the owner check in the hook fails even
  // though the reply is a success.
  await act(async () => {
    await clearAuthSessionAsync();
    answer({ success: true });
  });
  expect(alertQueue.snapshot().alerts).toEqual([]);
});
