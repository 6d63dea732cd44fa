/*
 * Checks that deleteProfileImage removes the copy made by keepProfileImage but leaves the picked
 * file, which lies in the cache folder and so fails the folder check.
 */
import { cacheFolder, fileInfo, writeText } from "../../../platform/files";
import { deleteProfileImage, keepProfileImage } from "./profileImageFile";

test("only the app's own copy of a profile picture is deleted", async () => {
  const picked = `${cacheFolder}picked.png`;
  await writeText(picked, "picture");
  const copy = await keepProfileImage({ unique_id: "1" }, picked);
  const exist = () => Promise.all([picked, copy].map(async (uri) => (await fileInfo(uri)).exists));
  // Shows that keepProfileImage copies and doesn't move the file.
  expect(await exist()).toEqual([true, true]);
  await Promise.all([picked, copy].map(deleteProfileImage));
  expect(await exist()).toEqual([true, false]);
});
