import { act, renderHook, waitFor } from "@testing-library/react";
import { invalidateRemoteMediaScope } from "../../../files/remoteMedia";
import { sandboxControl, signInToSandbox } from "../../../services/testing/sandbox";
import { useHomeBanner } from "./useHomeBanner";

jest.mock("../../../files/remoteMedia", () => ({
  invalidateRemoteMediaScope: jest.fn(async () => undefined),
}));

test("refreshing brings the new announcement, and without a connection leaves the old one as it is", async () => {
  const { phone } = await signInToSandbox();
  const { result } = renderHook(() => useHomeBanner());
  await waitFor(() => expect(result.current.banner.media).toHaveLength(3));

  const before = result.current.banner;
  await sandboxControl("fault", { phone, path: "/api/home/config", kind: "drop" });
  await act(() => result.current.refresh());
  expect(result.current.banner).toBe(before);
  expect(invalidateRemoteMediaScope).not.toHaveBeenCalled();

  await sandboxControl("announcement", { phone, kind: "text" });
  await act(() => result.current.refresh());
  expect(result.current.banner).toMatchObject({ visible: true, media: [], mediaVersion: "text" });
  expect(invalidateRemoteMediaScope).toHaveBeenCalledWith("home-banner");
});
