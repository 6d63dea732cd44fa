/*
 * Uses fake timers to check that signOutOnServer stops waiting for a request that never settles:
 * still pending after 3 seconds, resolved by 8.
 */
import { API } from "../api";
import { signOutOnServer } from "./signOut";

test("the sign-out waits a few seconds for a server that doesn't reply", async () => {
  jest.spyOn(API, "hasSession").mockResolvedValue(true);
  jest.spyOn(API, "workerRequest").mockReturnValue(new Promise(() => {}));
  jest.useFakeTimers();
  const told = jest.fn();
  void signOutOnServer().then(told);
  await jest.advanceTimersByTimeAsync(3_000);
  expect(told).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(5_000);
  expect(told).toHaveBeenCalled();
});
