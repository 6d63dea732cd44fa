import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import {
  cacheFolder,
  copyFile,
  createDownload,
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

const folder = `${documentsFolder}library/أغانٍ/`;

beforeEach(async () => {
  await deleteFile(`${documentsFolder}library`);
  await makeFolder(folder);
});

test("keeps texts and bytes, and replaces, copies and moves them", async () => {
  await writeText(`${folder}note.txt`, "سارفو");
  await writeBase64(`${folder}sound.mp3`, "AP+AfwEC");
  await copyFile(`${folder}sound.mp3`, `${folder}copy.mp3`);
  await moveFile(`${folder}copy.mp3`, `${folder}note.txt`);

  expect(await readBase64(`${folder}note.txt`)).toBe("AP+AfwEC");
  expect((await listFolder(folder)).sort()).toEqual(["note.txt", "sound.mp3"]);
  expect(await fileInfo(`${folder}sound.mp3`)).toMatchObject({ exists: true, isFolder: false, size: 6 });
  expect(await fileInfo(`${folder}copy.mp3`)).toMatchObject({ exists: false, size: 0 });
  expect(Math.abs((await fileInfo(`${folder}note.txt`)).modifiedAt - Date.now() / 1000)).toBeLessThan(5);
});

test("finds a file under its encoded and its plain name", async () => {
  await writeText(`${folder}a b.txt`, "1");
  expect(await readText(encodeURI(`${folder}a b.txt`))).toBe("1");
});

test("lists a folder's own entries only and deletes it with all it holds", async () => {
  await writeText(`${folder}deep.txt`, "1");
  await writeText(`${documentsFolder}library/top.txt`, "1");
  expect((await listFolder(`${documentsFolder}library`)).sort()).toEqual(["top.txt", "أغانٍ"]);

  await deleteFile(`${documentsFolder}library/`);
  expect((await fileInfo(`${folder}deep.txt`)).exists).toBe(false);
  await expect(listFolder(folder)).rejects.toThrow();
  await expect(deleteFile(folder)).resolves.toBeUndefined();
});

test("writes into no missing folder and reads no missing file, as on the phone", async () => {
  await expect(writeText(`${cacheFolder}missing/a.txt`, "1")).rejects.toThrow();
  await expect(readText(`${folder}missing.txt`)).rejects.toThrow();
});

describe("downloads", () => {
  let server: Server;
  let address: string;

  beforeAll(async () => {
    server = createServer((request, response) => {
      response.writeHead(200, { "content-type": "audio/mpeg", "content-length": "10" });
      response.write("12345");
      if (request.url === "/whole") response.end("67890");
    });
    await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
    address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  });
  afterAll(() => {
    server.closeAllConnections();
    server.close();
  });

  test("tell their progress and write the file", async () => {
    const progress: number[][] = [];
    const download = createDownload(`${address}/whole`, `${folder}song.mp3`, {
      onProgress: (...step) => progress.push(step),
    });
    expect(await download.start()).toMatchObject({ status: 200, headers: { "content-type": "audio/mpeg" } });
    expect(progress.at(-1)).toEqual([10, 10]);
    expect(await readText(`${folder}song.mp3`)).toBe("1234567890");
  });

  test("end with nothing when they are stopped on the way", async () => {
    const download = createDownload(`${address}/endless`, `${folder}song.mp3`, {
      onProgress: () => void download.stop(),
    });
    expect(await download.start()).toBeNull();
    expect((await fileInfo(`${folder}song.mp3`)).exists).toBe(false);
  });
});
