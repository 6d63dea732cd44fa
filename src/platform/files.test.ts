/*
 * Tests the file functions by writing below the documents folder and reading the result back. Each
 * test starts with an empty folder two levels deep, whose Arabic name makes every path in it go
 * beyond ASCII.
 */
import {
  appendBytes,
  cacheFolder,
  copyFile,
  deleteFile,
  documentsFolder,
  fileInfo,
  listFolder,
  makeFolder,
  moveFile,
  readBase64,
  readText,
  writeBase64,
  writeText,
} from "./files";

/**
 * The slash at the end is needed, as the tests append file names directly.
 */
const folder = `${documentsFolder}library/أغانٍ/`;

beforeEach(async () => {
  // At the first run there is nothing to delete, which must not fail. `makeFolder` then has to
  // create `library` as well as the folder in it.
  await deleteFile(`${documentsFolder}library`);
  await makeFolder(folder);
});

test("stores texts and bytes, and replaces, copies and moves files", async () => {
  await writeText(`${folder}note.txt`, "سارفو");
  await writeBase64(`${folder}sound.mp3`, "AP+AfwEC");
  await copyFile(`${folder}sound.mp3`, `${folder}copy.mp3`);
  // The target exists already, so the move must replace its text with the copied bytes.
  await moveFile(`${folder}copy.mp3`, `${folder}note.txt`);

  await appendBytes(`${folder}note.txt`, new Uint8Array([3, 4, 5]));

  // Six moved bytes and three appended ones make nine, which is 12 characters of base64 without
  // padding.
  expect(await readBase64(`${folder}note.txt`)).toBe("AP+AfwECAwQF");
  expect((await listFolder(folder)).sort()).toEqual(["note.txt", "sound.mp3"]);
  expect(await fileInfo(`${folder}sound.mp3`)).toMatchObject({ exists: true, isFolder: false, size: 6 });
  expect(await fileInfo(`${folder}copy.mp3`)).toMatchObject({ exists: false, size: 0 });
  expect(Math.abs((await fileInfo(`${folder}note.txt`)).modifiedAt - Date.now() / 1000)).toBeLessThan(5);
});

test("finds a file under its encoded and its plain name", async () => {
  await writeText(`${folder}a b.txt`, "1");
  // `encodeURI` writes the space as "%20" and encodes the Arabic letters, yet the same file must
  // be found.
  expect(await readText(encodeURI(`${folder}a b.txt`))).toBe("1");
});

test("lists only a folder's own entries, and deletes a folder with its contents", async () => {
  await writeText(`${folder}deep.txt`, "1");
  await writeText(`${documentsFolder}library/top.txt`, "1");
  // `deep.txt` lies one level further down, so it must be missing here.
  expect((await listFolder(`${documentsFolder}library`)).sort()).toEqual(["top.txt", "أغانٍ"]);

  // With a slash at the end here and without one in `beforeEach`: both forms must work.
  await deleteFile(`${documentsFolder}library/`);
  expect((await fileInfo(`${folder}deep.txt`)).exists).toBe(false);
  await expect(listFolder(folder)).rejects.toThrow();
  await expect(deleteFile(folder)).resolves.toBeUndefined();
});

test("rejects a missing folder or file, as on the phone", async () => {
  // Writing must not create the missing folder by itself.
  await expect(writeText(`${cacheFolder}missing/a.txt`, "1")).rejects.toThrow();
  await expect(readText(`${folder}missing.txt`)).rejects.toThrow();
});
