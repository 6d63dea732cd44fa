/*
 * Takes one studio through two orders with a sandbox account: a composition that is priced,
 * changed, priced again and ordered, then a cover of a phone recording. `Studio` hands the hook's
 * result to the test, which fills in the form through its actions and presses the bar's button as
 * a user would. The steps build on each other, so their order matters.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { AppContext, type AppContextValue } from "../../../frame/AppContext";
import { plain } from "../../../lib/testing/plain";
import { signInToSandbox } from "../../../services/testing/sandbox";
import type { MusicAssistant } from "../../lyrics/assistant";
import { offerRecording } from "../source/testing/phoneRecording";
import { MusicPriceBar } from "./MusicPriceBar";
import { useMusicStudioOrders, type MusicStudioOrders } from "./useMusicStudioOrders";

test("the same button shows the price, then orders; a changed song needs a new price", async () => {
  const userInfo = { ...(await signInToSandbox()), region: "south" };
  const syncUserInfo = async () => null;
  // Only these two fields exist; anything else read from the context would be undefined.
  const app = { userInfo, syncUserInfo } as unknown as AppContextValue;
  const showLibrary = jest.fn();
  let studio: MusicStudioOrders | undefined;
  function Studio({ improvement = null }: Pick<MusicAssistant, "improvement">) {
    const orders = useMusicStudioOrders({ isLibraryShown: false, showLibrary });
    studio = orders;
    return <MusicPriceBar orders={orders} improvement={improvement} disabled={false} />;
  }
  // Reads `studio` at the time of the call, so each change uses the actions of the latest render.
  const enter = (change: (actions: MusicStudioOrders["form"]["actions"]) => void) =>
    act(() => studio && change(studio.form.actions));

  const draw = (improvement: MusicAssistant["improvement"] = null) => (
    <AppContext value={app}>
      <Studio improvement={improvement} />
    </AppContext>
  );
  const { rerender } = render(draw());
  await waitFor(() => expect(studio?.data.catalog).not.toBeNull());
  enter((form) => form.changeStudioOperation("generate"));
  fireEvent.click(screen.getByText("عرض السعر"));
  // The title and style are still empty, so the press shows what is missing instead of a price.
  expect(screen.getByText("أدخل عنوان الأغنية ونمطها أولًا.")).toBeTruthy();

  enter((form) => form.changeTitle("يا طير"));
  enter((form) => form.changeStylePrompt("oud"));
  enter((form) => form.changeLyrics("يا طير يا مسافر"));
  fireEvent.click(screen.getByText("عرض السعر"));
  await screen.findByText("700 ر.ي", { normalizer: plain });
  // The title is part of the request and so of the price's key: 700 for "يا طير" doesn't hold for
  // "يا ليل".
  enter((form) => form.changeTitle("يا ليل"));
  expect(screen.queryByText("700 ر.ي", { normalizer: plain })).toBeNull();

  fireEvent.click(screen.getByText("عرض السعر"));
  await screen.findByText("700 ر.ي", { normalizer: plain });
  // While an improvement is awaited, the button must be disabled even though a valid price is
  // shown.
  rerender(draw("awaited"));
  expect(screen.getByRole("button").getAttribute("aria-disabled")).toBe("true");
  rerender(draw());
  fireEvent.click(screen.getByText("تأكيد الإنشاء"));
  await waitFor(() => expect(showLibrary).toHaveBeenCalled());
  await waitFor(() => expect(studio?.data.history).toMatchObject([{ title: "يا ليل", status: "pending" }]));

  // The next customer's cover still has the last one's words, which are shown beside its price.
  await offerRecording({ name: "سهرة.mp3" });
  await act(async () => studio?.source.pickAudio());
  enter((form) => form.changeStudioOperation("cover"));
  fireEvent.click(screen.getByText("عرض السعر"));
  await screen.findByText("900 ر.ي", { normalizer: plain });
  // The text must match as a whole, so this would fail if the line still had the last song's title
  // or style beside the recording's name.
  expect(screen.getByText("سهرة", { normalizer: plain })).toBeTruthy();
  expect(screen.getByText("يا طير يا مسافر")).toBeTruthy();
});
