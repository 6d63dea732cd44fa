/*
 * Tests the download of a result from the link to the finished file, against a local server with
 * one route per kind of reply. Accepted files are checked for their type, size and progress;
 * refused ones for the message shown and for an empty working folder. The last two tests call the
 * completeness check and the choice of error message directly, with cases that are easier to state
 * than to serve.
 */
import { fileInfo, listFolder, readText } from "../platform/files";
import { SARVO_TEMP_ROOT } from "./folders";
import { downloadMediaFile, type MediaDownloadOptions } from "./mediaDownload";
import { assertCompleteMediaResponse } from "./mediaResponse";
import { publicMediaError } from "./publicMediaError";
import { sendFile, startMediaServer } from "./testing/mediaServer";

const NO_VALID_FILE = "لم يصل ملف صالح. حدّث النتيجة وأعد المحاولة.";
const WRONG_KIND = "صيغة الملف المستلم لا تطابق النتيجة. حدّثها وأعد المحاولة.";
const CANCELLED = "تم إلغاء التحميل.";

let server: Awaited<ReturnType<typeof startMediaServer>>;
beforeAll(async () => {
  server = await startMediaServer({
    "/octets": sendFile("application/octet-stream"),
    "/jpeg": sendFile("image/jpeg; q=1"),
    "/mpeg": sendFile("audio/mpeg"),
    "/json": sendFile("application/json", "{}"),
    "/empty": sendFile("video/mp4", ""),
    "/forbidden": (_, response) => response.writeHead(403, { "content-type": "text/html" }).end("no"),
    "/part": (_, response) =>
      response.writeHead(206, { "content-type": "video/mp4", "content-range": "bytes 0-2/9" }).end("abc"),
    "/endless": (_, response) => {
      // Never ended, so only a cancellation or a timeout can finish this download. It holds at 5
      // of 100 bytes.
      response.writeHead(200, { "content-type": "video/mp4", "content-length": 100 }).write("start");
    },
  });
});
afterAll(() => server.stop());

/**
 * Uses a category of its own, so that `leftBehind` lists only what these downloads leave.
 */
const download = (path: string, options: MediaDownloadOptions) =>
  downloadMediaFile(server.address(path), { category: "downloads", ...options });
const leftBehind = () => listFolder(`${SARVO_TEMP_ROOT}downloads/`);

// A generic type says nothing about the file, so the requested extension stands. A specific one
// wins over the request: asked for as png, the JPEG is saved as jpg.
it.each([
  ["/octets", "mp4", "mp4", "video/mp4"],
  ["/jpeg", "png", "jpg", "image/jpeg"],
])("takes %s, asked for as %s, for %s", async (path, requested, extension, mimeType) => {
  const onProgress = jest.fn();
  const result = await downloadMediaFile(server.address(path), { extension: requested, onProgress });
  expect(result).toMatchObject({ extension, mimeType, size: 7 });
  expect(result.uri).toMatch(new RegExp(`/ai-results/result_.*\\.${extension}$`));
  expect(await readText(result.uri)).toBe("content");
  // The first report comes before any size is known, so its fraction is null and not 0.
  expect(onProgress.mock.calls[0]).toEqual([null, { bytesWritten: 0, totalBytes: null }]);
  expect(onProgress).toHaveBeenLastCalledWith(1, { bytesWritten: 7, totalBytes: 7 });
});

// The cases differ in what gives them away: a type of another kind, a type that is no media, no
// content, an error status, or a range that covers only bytes 0 to 2 of 9.
it.each([
  ["/mpeg", WRONG_KIND],
  ["/json", NO_VALID_FILE],
  ["/empty", NO_VALID_FILE],
  ["/missing", NO_VALID_FILE],
  ["/forbidden", "تعذّر الوصول إلى رابط النتيجة. حدّث سجل النتائج ثم حاول مجددًا."],
  ["/part", "وصل جزء فقط من الملف. أعد تحميل النتيجة عند استقرار الاتصال."],
])("refuses %s and leaves no file behind", async (path, message) => {
  await expect(download(path, { extension: "mp4" })).rejects.toThrow(message);
  expect(await leftBehind()).toEqual([]);
});

it("asks once for a new link if the server refuses the first one", async () => {
  // The argument tells the caller whether the last link was refused, so that it can supply a new
  // one instead of the same again.
  const linkOf = jest.fn(async (hasRunOut: boolean) => server.address(hasRunOut ? "/mpeg" : "/forbidden"));
  expect(await downloadMediaFile(linkOf)).toMatchObject({ size: 7 });
  expect(linkOf.mock.calls).toEqual([[false], [true]]);

  const forbidden = jest.fn(async () => server.address("/forbidden"));
  await expect(downloadMediaFile(forbidden)).rejects.toThrow("تعذّر الوصول إلى رابط النتيجة");
  const missing = jest.fn(async () => server.address("/missing"));
  await expect(downloadMediaFile(missing)).rejects.toThrow(NO_VALID_FILE);
  // A refused link is replaced once, which makes two calls even if the second is refused too. A
  // missing file isn't asked for again.
  expect([forbidden, missing].map(({ mock }) => mock.calls.length)).toEqual([2, 1]);
});

it("refuses an address that is not secure before it writes anything", async () => {
  // No other test here uses this category, so its folder could only come from this call.
  await expect(downloadMediaFile("http://example.com/a.mp3", { category: "insecure" })).rejects.toThrow(
    "رابط الملف غير صالح. حدّث النتيجة ثم أعد المحاولة.",
  );
  expect((await fileInfo(`${SARVO_TEMP_ROOT}insecure/`)).exists).toBe(false);
});

it("stops when it is cancelled or takes too long", async () => {
  const cancel = new AbortController();
  const onProgress = jest.fn((fraction: number | null) => {
    // Skips the reports with null and 0, so the cancellation comes after the first 5 bytes. The
    // timer lets the progress call return first.
    if (fraction) setTimeout(() => cancel.abort());
  });
  const cancelled = download("/endless", { extension: "mp4", onProgress, signal: cancel.signal });
  await expect(cancelled).rejects.toMatchObject({ name: "AbortError", message: CANCELLED });
  expect(onProgress).toHaveBeenLastCalledWith(0.05, { bytesWritten: 5, totalBytes: 100 });
  // The signal is already aborted, so even a route that would deliver a file must be refused.
  await expect(download("/mpeg", { signal: cancel.signal })).rejects.toThrow(CANCELLED);
  await expect(download("/endless", { extension: "mp4", timeoutMs: 30 })).rejects.toThrow(
    "انتهت مهلة تحميل الملف. تحقق من الاتصال وأعد المحاولة.",
  );
  expect(await leftBehind()).toEqual([]);
});

it("recognizes a complete file by its range and lengths, unless it was compressed", () => {
  // `size` is the length of the saved file and `announced` the total reported during the download,
  // with 0 for none.
  const check =
    (status: number, headers: Record<string, string>, size: number, announced = 0) =>
    () =>
      assertCompleteMediaResponse({ status, headers }, size, announced);
  // The end of a range is inclusive: 0-8 of 9 is the whole file, although the status is 206.
  expect(check(206, { "Content-Range": "Bytes 0-8/9" }, 9)).not.toThrow();
  // The announced length counts the 4 compressed bytes, while 9 were saved after unpacking, so the
  // two can't be compared.
  expect(check(200, { "Content-Encoding": "gzip", "Content-Length": "4" }, 9, 4)).not.toThrow();
  expect(check(200, { "Content-Length": "10" }, 9)).toThrow("لم يكتمل تحميل الملف.");
  // Without a length header, the total announced during the download still shows that a byte is
  // missing.
  expect(check(200, {}, 9, 10)).toThrow("لم يكتمل تحميل الملف.");
});

// Only the plain Arabic message of an error gets through. A link, a technical name, English text
// or no error at all gives the fallback.
it.each([
  [new Error("المساحة لا تكفي"), "المساحة لا تكفي"],
  [new Error("تعذر الوصول إلى https://a.b"), "بديل"],
  ["خطأ في API_KEY", "بديل"],
  [new Error("Network request failed"), "بديل"],
  [undefined, "بديل"],
])("shows %p as %p", (error, shown) => expect(publicMediaError(error, "بديل")).toBe(shown));
