/*
 * Mounts the policy hook three times against a stored policy and counts the requests. The first
 * request fails, the second brings a new revision, and the third mount must not ask at all.
 */
import { renderHook, waitFor } from "@testing-library/react";
import { storage } from "../../platform/storage";
import { API } from "../../services/api";
import { commitTelecomPolicy } from "../../services/telecom/policy";
import { policyAt } from "./testing/policy";
import { useTelecomPolicy } from "./useTelecomPolicy";

test("the server is asked for the policy once after each start, also if the phone has stored one", async () => {
  await storage.setItem("@sarvo_telecom_policy_v2:south", JSON.stringify(policyAt(1, 1.02)));
  // The failed reply leaves the stored revision 1 in place, so the next mount has a reason to ask
  // again.
  const ask = jest.spyOn(API, "refreshTelecomPolicy").mockResolvedValueOnce({ network_error: true });
  const revisionShown = () => renderHook(() => useTelecomPolicy("south")).result;

  const first = revisionShown();
  await waitFor(() => expect(first.current.revision).toBe(1));
  await waitFor(() => expect(ask).toHaveBeenCalledTimes(1));

  // Committing revision 2 must reach the hook that is already mounted too.
  ask.mockImplementation(async () => ({ policy: await commitTelecomPolicy(policyAt(2, 1.03)) }));
  const second = revisionShown();
  await waitFor(() => expect([first.current.revision, second.current.revision]).toEqual([2, 2]));
  revisionShown();
  // Leaves time for an unwanted third request to show up before the count.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(ask).toHaveBeenCalledTimes(2);
});
