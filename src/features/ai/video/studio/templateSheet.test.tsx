/*
 * Runs the studio hook with a fake picker and a picture preparation that the test finishes by
 * hand. This lets the sheet close and open again while a pick is still under way, after which the
 * late picture must be dropped.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import type { ReactNode } from "react";
import { AppContext, type AppContextValue } from "../../../../frame/AppContext";
import * as pickers from "../../../../platform/pickers";
import * as light from "../../shared/lightPicture";
import { useAiVideoStudio } from "./useAiVideoStudio";

const app = { userInfo: null } as unknown as AppContextValue;
const wrapper = ({ children }: { children: ReactNode }) => <AppContext value={app}>{children}</AppContext>;
const template = { id: "perfume", price: 500 };

afterEach(() => jest.restoreAllMocks());

test("photos that are still being prepared when the template's sheet closes aren't in the next customer's form", async () => {
  const file = { uri: "file:///a", name: "a.jpg", mimeType: "image/jpeg", size: 1 };
  jest.spyOn(pickers, "pickImages").mockResolvedValue([file]);
  let finish = () => {};
  // Only the first preparation hangs until finish is called. Later ones return their picture at
  // once, which the second pick relies on.
  const prepare = jest
    .spyOn(light, "lightPicture")
    .mockImplementationOnce((picture) => new Promise((resolve) => (finish = () => resolve(picture))))
    .mockImplementation(async (picture) => picture);
  const { result } = renderHook(useAiVideoStudio, { wrapper });
  const pictures = () => result.current.requestState.forms.templates.images;

  act(() => result.current.templates.openSheet(template));
  // Not awaited, because it can't end before finish is called. It belongs to opening 1; the sheet
  // below is opening 2.
  const picking = result.current.pickImages("templates", 3);
  await waitFor(() => expect(prepare).toHaveBeenCalled());
  act(() => result.current.templates.closeSheet());
  act(() => result.current.templates.openSheet(template));
  await act(() => {
    finish();
    return picking;
  });
  expect(pictures()).toEqual([]);

  // A pick begun in the current opening must still arrive, otherwise dropping every picture would
  // pass too.
  await act(() => result.current.pickImages("templates", 3));
  expect(pictures()).toHaveLength(1);
});
