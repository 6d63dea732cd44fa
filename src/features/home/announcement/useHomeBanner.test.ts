/*
 * Runs the hook against the sandbox server and counts how often the stored pictures are dropped.
 * The edition kept in storage decides this, so the order of loading, mounting and clearing the
 * mock matters.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { invalidateRemoteMediaScope } from "../../../files/remoteMedia";
import { API } from "../../../services/api";
import { sandboxControl, signInToSandbox } from "../../../services/testing/sandbox";
import { useHomeBanner } from "./useHomeBanner";

// Replaces the deletion by a counter, so no files are touched.
jest.mock("../../../files/remoteMedia", () => ({
  invalidateRemoteMediaScope: jest.fn(async () => undefined),
}));

test("a refresh loads a new announcement, and keeps the pictures if it is the same", async () => {
  const { phone } = await signInToSandbox();
  const { result } = renderHook(() => useHomeBanner());
  await waitFor(() => expect(result.current.banner.media).toHaveLength(3));

  const { media } = result.current.banner;
  await act(() => result.current.refresh());
  await sandboxControl("fault", { phone, path: "/api/home/config", kind: "drop" });
  await act(() => result.current.refresh());
  // `toBe` compares identity: an equal but new array would reset a visible carousel.
  expect(result.current.banner.media).toBe(media);
  expect(invalidateRemoteMediaScope).not.toHaveBeenCalled();

  await sandboxControl("announcement", { phone, kind: "text" });
  // Two refreshes at the same time: the second one must not delete the new pictures.
  await act(() => Promise.all([result.current.refresh(), result.current.refresh()]));
  expect(result.current.banner).toMatchObject({ visible: true, media: [], mediaVersion: "text" });
  expect(invalidateRemoteMediaScope).toHaveBeenCalledWith("home-banner");
  // The edition check runs in turn, so the second refresh already finds the new edition stored.
  expect(invalidateRemoteMediaScope).toHaveBeenCalledTimes(1);
});

test("a new announcement also replaces the older pictures if it was loaded before the screen opened", async () => {
  const { phone } = await signInToSandbox();
  await API.getHomeConfig(true);
  const first = renderHook(() => useHomeBanner());
  await waitFor(() => expect(first.result.current.banner.media).toHaveLength(3));
  first.unmount();
  // Forgets earlier calls, so that only the second mount is counted.
  jest.mocked(invalidateRemoteMediaScope).mockClear();

  await sandboxControl("announcement", { phone, kind: "text" });
  // The configuration is already new when the hook mounts, so only the stored edition can reveal
  // the change.
  await API.getHomeConfig(true);
  const { result } = renderHook(() => useHomeBanner());
  await waitFor(() => expect(result.current.banner.mediaVersion).toBe("text"));
  expect(invalidateRemoteMediaScope).toHaveBeenCalledTimes(1);
});
