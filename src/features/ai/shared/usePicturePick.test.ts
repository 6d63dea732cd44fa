/*
 * Tests picking pictures together with the form draft that is kept while the gallery is open. The
 * gallery and the shrinking of pictures are stubbed, while the queue and the draft's storage are
 * the real ones. Each `openForm` mounts a separate form with its own `bringBack`, so its calls
 * show which form received the earlier entries.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import * as pickers from "../../../platform/pickers";
import * as light from "./lightPicture";
import { usePicturePick } from "./usePicturePick";

const file = (name: string, width = 4000) => ({
  uri: `file:///${name}`,
  name,
  mimeType: "image/jpeg",
  size: 1,
  width,
});

/** The form of a studio, as drawn after a start of the app. */
function openForm(scope = "account:1", entered = { prompt: "" }) {
  const bringBack = jest.fn();
  return { bringBack, ...renderHook(() => usePicturePick({ scope, form: "image", entered, bringBack })) };
}

afterEach(() => jest.restoreAllMocks());

test("pictures arrive in the order in which they were picked, however long each takes", async () => {
  const { result } = openForm();
  jest
    .spyOn(pickers, "pickImages")
    .mockResolvedValueOnce([file("large")])
    .mockResolvedValueOnce([file("small")]);
  jest.spyOn(light, "lightPicture").mockImplementation(async (picture) => {
    // The first picture takes 50 ms and the second almost none. Without the queue, "small" would
    // arrive first.
    await new Promise((resolve) => setTimeout(resolve, picture.fileName === "large" ? 50 : 0));
    return picture;
  });
  const arrived: string[] = [];
  const pick = () =>
    result.current.pickPictures(1).then(([picture]) => arrived.push(picture?.fileName ?? ""));
  await act(() => Promise.all([pick(), pick()]));
  expect(arrived).toEqual(["large", "small"]);
  expect(result.current.isPreparing).toBe(false);
});

test("a file that the phone can't read as a picture is refused", async () => {
  const { result } = openForm();
  // One unreadable file, marked by its negative width, refuses the whole pick, including the good
  // photo.
  jest.spyOn(pickers, "pickImages").mockResolvedValue([file("photo"), file("broken", -1)]);
  await expect(result.current.pickPictures(3)).rejects.toThrow(/اختر صورة أخرى/);
});

test("typed words survive the end of the app in the gallery, once and for their account only", async () => {
  const words = { prompt: "محل عطور" };
  let closeGallery = (_files: pickers.PickedFile[]) => {};
  const gallery = new Promise<pickers.PickedFile[]>((resolve) => (closeGallery = resolve));
  jest.spyOn(pickers, "pickImages").mockReturnValue(gallery);
  // Gives the draft's reads and writes time to finish, which matters most before checking that
  // nothing was brought back.
  const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 50)));

  const ended = openForm("account:1", words);
  void ended.result.current.pickPictures(1);
  await settle();
  // Stands for the end of the app: the gallery hasn't answered yet, so the draft stays stored.
  ended.unmount();

  const other = openForm("account:2");
  const reopened = openForm();
  await waitFor(() => expect(reopened.bringBack).toHaveBeenCalledWith(words));
  await settle();
  // The reopened form has used the draft and deleted it, so this one must get nothing.
  const later = openForm();
  await settle();
  expect([other.bringBack, later.bringBack].flatMap(({ mock }) => mock.calls)).toEqual([]);

  const picking = later.result.current.pickPictures(1);
  // This form is still mounted when the gallery closes, so it deletes its draft and the next form
  // starts empty.
  closeGallery([]);
  await act(() => picking);
  const afterGallery = openForm();
  await settle();
  expect(afterGallery.bringBack).not.toHaveBeenCalled();
});
