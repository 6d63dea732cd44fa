import { act, renderHook } from "@testing-library/react";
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

afterEach(() => jest.restoreAllMocks());

test("pictures arrive in the order in which they were picked, however long each takes", async () => {
  const { result } = renderHook(usePicturePick);
  jest
    .spyOn(pickers, "pickImages")
    .mockResolvedValueOnce([file("large")])
    .mockResolvedValueOnce([file("small")]);
  jest.spyOn(light, "lightPicture").mockImplementation(async (picture) => {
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
  const { result } = renderHook(usePicturePick);
  jest.spyOn(pickers, "pickImages").mockResolvedValue([file("photo"), file("broken", -1)]);
  await expect(result.current.pickPictures(3)).rejects.toThrow(/اختر صورة أخرى/);
});
