/*
 * Runs the hook against a local media server whose answer changes from a web page to a picture.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { sendFile, startMediaServer } from "../../../files/testing/mediaServer";
import { normalizeBannerMedia } from "../../../services/catalogs/homeConfig";
import { useBannerSlides } from "./useBannerSlides";

test("a picture is loaded again after a Wi-Fi network has replaced it by its sign-in page", async () => {
  let isPortal = true;
  const server = await startMediaServer({
    "/a.jpg": (...exchange) => sendFile(isPortal ? "text/html" : "image/jpeg")(...exchange),
  });
  const media = normalizeBannerMedia([{ type: "image", url: server.address("/a.jpg") }]);
  const { result, unmount } = renderHook(() => useBannerSlides(media, "1"));
  // The first attempt is over once the remote address appears; before that, `uri` is empty.
  await waitFor(() => expect(result.current[0]?.uri).toBe(media[0]?.url));

  isPortal = false;
  act(() => void document.dispatchEvent(new Event("visibilitychange")));
  // The retry appends a second copy with the same identity, and the later one wins.
  await waitFor(() => expect(result.current[0]?.uri).toMatch(/^file:/));
  unmount();
  server.stop();
});
