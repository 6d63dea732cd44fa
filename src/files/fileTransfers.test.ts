/*
 * Tests downloads that break, fall silent, change or are shared, against a local server whose
 * misbehaviour is set through the variables below. `sendSong` reads them for every request and
 * records the range it was asked for. The tests then compare the saved text with the song, and the
 * recorded ranges with the bytes that should have been asked for. An `undefined` range means a
 * download from the beginning, so it shows where received bytes were not reused.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { waitFor } from "@testing-library/react";
import { speedUpTimers } from "../lib/testing/clock";
import * as files from "../platform/files";
import { leaveTransfer, receiveFile } from "./fileTransfers";
import { SARVO_TEMP_ROOT } from "./folders";
import { pruneFolder } from "./pruneFolder";
import { mediaNameHash } from "./remoteMediaItem";
import { sendFile, startMediaServer } from "./testing/mediaServer";

/**
 * No character occurs twice, so a byte lost or repeated where two parts meet shows in the saved
 * text.
 */
const SONG = "0123456789abcdefghij";
/** As long as the first version. */
const CHANGED_SONG = "jihgfedcba9876543210";
let song = SONG;
/** `ranges`: the range of each request. `breaks`: after how many bytes the server breaks each connection. */
let ranges: (string | undefined)[] = [];
let breaks: number[] = [];
/**
 * As an entry of `breaks`: the request is recorded, but gets no reply at all.
 */
const NO_ANSWER = -1;
let version = '"1"';
/** Sends no further byte after a break, instead of breaking the connection. */
let isSilent = false;
/** Sends the rest of a file that has changed, as some servers do. */
let ignoresVersion = false;
/** Replies with a web page, as a network that requires a sign-in does. */
let isPortal = false;
/** Called when the bytes before the break have arrived. */
let breakConnection = () => {};

/**
 * Serves one request as the variables demand. Each request uses up one entry of `breaks`; once the
 * list is empty, the song is sent to its end.
 */
function sendSong({ headers }: IncomingMessage, response: ServerResponse) {
  ranges.push(headers.range);
  if (breaks[0] === NO_ANSWER) return void breaks.shift();
  if (isPortal) return void sendFile("text/html; charset=utf-8", "<h1>Wi-Fi</h1>")({} as never, response);
  // A range counts only if the client's version is still the current one. With "bytes=5-" and a
  // matching version, the reply is a 206 with the last 15 bytes; with another version it is a 200
  // with all 20.
  const from =
    headers["if-range"] === version || ignoresVersion ? Number(/\d+/.exec(headers.range ?? "")?.[0] ?? 0) : 0;
  const rest = song.slice(from);
  response.writeHead(from ? 206 : 200, {
    "content-type": "audio/mpeg",
    "content-length": rest.length,
    etag: version,
    "accept-ranges": "bytes",
    ...(from && { "content-range": `bytes ${from}-${song.length - 1}/${song.length}` }),
  });
  // Counts the bytes of this reply, not of the song: after a resume at 5, an entry of 4 breaks the
  // connection at byte 9.
  const end = breaks.shift();
  breakConnection = () => {};
  if (end === undefined) response.end(rest);
  else if (end === 0) response.destroy();
  else {
    response.write(rest.slice(0, end));
    // Left to the progress callback, because destroying the response right after the write could
    // discard bytes that haven't been sent yet.
    breakConnection = () => response.destroy();
  }
}

const { cacheFolder, deleteFile, listFolder, readText } = files;

let server: Awaited<ReturnType<typeof startMediaServer>>;
beforeAll(async () => {
  // The two links differ only in their query, which is left out of the part's name, so both lead
  // to the same part.
  server = await startMediaServer({ "/song": sendSong, "/song?token=2": sendSong });
});
afterAll(() => server.stop());
beforeEach(() => {
  [ranges, breaks, version, isSilent, ignoresVersion, isPortal] = [[], [], '"1"', false, false, false];
  song = SONG;
});
afterEach(() => jest.restoreAllMocks());

interface Options {
  onProgress?: () => void;
  signal?: AbortSignal;
  silenceMs?: number;
}
/**
 * The test's own `onProgress` runs before the connection breaks, so it can change the server's
 * behaviour for the request that follows.
 */
const receive = (name = "a", { onProgress, ...options }: Options = {}, path = "/song") =>
  receiveFile(server.address(path), cacheFolder + name, {
    silenceMs: 60_000,
    ...options,
    onProgress() {
      onProgress?.();
      if (!isSilent) breakConnection();
    },
  });
/** Receives so many bytes, and then leaves or cancels the transfer. */
async function receivePart(bytes: number, leave = (waiting: AbortController) => waiting.abort()) {
  // With a silent server the connection stays open after these bytes, so the transfer ends through
  // `leave` and not through a break.
  [isSilent, breaks] = [true, [bytes]];
  const waiting = new AbortController();
  const onProgress = () => leave(waiting);
  await expect(receive("a", { signal: waiting.signal, onProgress })).rejects.toMatchObject({
    name: "AbortError",
  });
  isSilent = false;
}
const saved = (name = "a") => readText(cacheFolder + name);
const hurry = () => void speedUpTimers(50);

it("resumes where the connection broke, as long as each try receives something", async () => {
  // The first reply ends after 5 bytes and the second after 4 more, so the third request starts at
  // 9 and brings the remaining 11.
  breaks = [5, 4];
  expect(await receive()).toEqual({ contentType: "audio/mpeg", size: 20 });
  expect(await saved()).toBe(SONG);
  expect(ranges).toEqual([undefined, "bytes=5-", "bytes=9-"]);
});

it("resumes with a new link to the same file", async () => {
  await receivePart(5);
  await receive("b", {}, "/song?token=2");
  expect(await saved("b")).toBe(SONG);
  expect(ranges).toEqual([undefined, "bytes=5-"]);
  // With no other transfer of this file running, the part is moved away and its `.json` file
  // deleted.
  expect(await listFolder(`${SARVO_TEMP_ROOT}parts/`)).toEqual([]);
});

it("resumes when the connection is back, also after a storage cleanup", async () => {
  // The second request is cut off without a reply, which leaves the transfer between two tries
  // when the cleanup runs.
  breaks = [5, 0];
  const song = receive();
  await waitFor(() => expect(ranges).toHaveLength(2));
  // These limits would remove everything. The part must survive because the running transfer
  // retains it; otherwise the third request would have no range.
  await pruneFolder(SARVO_TEMP_ROOT, { maxAgeMs: 0, maxBytes: 0, maxFiles: 0 }, Date.now());
  await song;
  expect(await saved()).toBe(SONG);
  expect(ranges).toEqual([undefined, "bytes=5-", "bytes=5-"]);
});

it("isn't downloaded again and again if each try has to start from the beginning", async () => {
  breaks = [5, 5];
  // Each reply makes its own version outdated. The second request asks for the rest of version 1,
  // gets version 2 from the start and breaks again, and no third request may follow.
  const onProgress = () => (version = `"${ranges.length + 1}"`);
  // The HTTP client's error comes from outside jest's realm, so `rejects` can't match it.
  expect(
    await receive("a", { onProgress }).then(
      () => "received",
      () => "failed",
    ),
  ).toBe("failed");
  expect(ranges).toEqual([undefined, "bytes=5-"]);
  // The failure isn't final: a new call can still fetch the file.
  await receive();
});

it("fails at once if a changed file can't be written", async () => {
  breaks = [5];
  // The new version forces the second reply to start over, and the write that this needs fails.
  // The error must arrive as the cause, without a third request.
  const onProgress = () => {
    version = '"2"';
    jest.spyOn(files, "writeText").mockRejectedValueOnce(new Error("full"));
  };
  await expect(receive("a", { onProgress })).rejects.toMatchObject({ cause: { message: "full" } });
  expect(ranges).toEqual([undefined, "bytes=5-"]);
});

it.each([false, true])(
  "downloads a file that has changed meanwhile from its beginning",
  async (isIgnored) => {
    // If the server ignores the version, it answers with the last 15 bytes of the new song.
    // Appended to the 5 old ones they would give "01234edcba9876543210", which has the right
    // length but is neither song.
    ignoresVersion = isIgnored;
    await receivePart(5);
    [version, song] = ['"2"', CHANGED_SONG];
    await receive();
    expect(await saved()).toBe(CHANGED_SONG);
  },
);

it("gives up after a silence, and keeps the received part for the next try", async () => {
  [isSilent, breaks] = [true, [7]];
  // The timers speed up only once bytes have arrived, so the limit can't pass before there is a
  // part to keep.
  await expect(receive("a", { silenceMs: 5000, onProgress: hurry })).rejects.toThrow(
    "انتهت مهلة تحميل الملف",
  );
  jest.restoreAllMocks();
  await receive();
  expect(await saved()).toBe(SONG);
  expect(ranges).toEqual([undefined, "bytes=7-"]);
});

it.each([
  [NO_ANSWER, [undefined]],
  [7, [undefined, "bytes=7-"]],
])("abandons a connection that died after %d bytes, and resumes over another one", async (bytes, asked) => {
  // Here the caller would wait an hour, so its own limit can't end the silence; the transfer
  // itself has to give up the connection and ask again. The timers speed up beforehand, since
  // without an answer there is no progress to start them.
  [isSilent, breaks] = [true, [bytes]];
  hurry();
  await receive("a", { silenceMs: 3_600_000 });
  expect(await saved()).toBe(SONG);
  expect(ranges.length).toBeGreaterThan(1);
  // On a busy machine the second reply may also seem too late.
  expect(new Set(ranges)).toEqual(new Set(asked));
});

it("rejects the page of a network that requires a sign-in, and keeps the received part", async () => {
  await receivePart(7);
  isPortal = true;
  await expect(receive()).rejects.toThrow("لم يصل ملف صالح");
  isPortal = false;
  await receive();
  expect(await saved()).toBe(SONG);
  // The same range twice: the refused page neither replaced the part nor was appended to it.
  expect(ranges).toEqual([undefined, "bytes=7-", "bytes=7-"]);
});

it("continues after the caller has left, and is ready when the caller returns", async () => {
  // The connection breaks after the caller has left, so the transfer must reconnect with nobody
  // waiting.
  await receivePart(3, (waiting) => {
    leaveTransfer(waiting);
    breakConnection();
  });
  // With no caller left, the finished file stays in the part, where the next call finds it.
  const part = `${SARVO_TEMP_ROOT}parts/${mediaNameHash(server.address("/song"))}`;
  await waitFor(async () => expect(await readText(part)).toBe(SONG));
  expect(await receive()).toEqual({ contentType: "audio/mpeg", size: 20 });
  expect(await saved()).toBe(SONG);
  expect(ranges.slice(0, 2)).toEqual([undefined, "bytes=3-"]);
  // How many requests follow isn't fixed, but none may start from the beginning.
  expect(ranges.slice(2)).not.toContain(undefined);
});

it("resumes with a new link if no caller waits with the old one", async () => {
  // The abandoned transfer still hangs on its silent connection. The new link must stop it, or it
  // would wait behind it in the queue for this file.
  await receivePart(3, leaveTransfer);
  await receive("a", {}, "/song?token=2");
  expect(await saved()).toBe(SONG);
  expect(ranges).toEqual([undefined, "bytes=3-"]);
});

it("is downloaded once for two callers with different links", async () => {
  await Promise.all([receive("a"), receive("b", {}, "/song?token=2")]);
  expect([await saved("a"), await saved("b")]).toEqual([SONG, SONG]);
  // The second transfer waits for the first, which copies the part instead of moving it because
  // another still needs it. The second then finds all 20 bytes and asks only for the last one.
  expect(ranges).toEqual([undefined, "bytes=19-"]);
  expect(await listFolder(`${SARVO_TEMP_ROOT}parts/`)).toEqual([]);
});

it("is downloaded once for all callers, and continues for those that still wait", async () => {
  // Earlier tests also wrote this file, and an old copy would hide a download that never arrived.
  await deleteFile(`${cacheFolder}b`);
  breaks = [3];
  const cancel = new AbortController();
  const onProgress = () => cancel.abort();
  // All three share one transfer. When the first caller cancels, two listeners remain, so the
  // transfer isn't stopped and resumes at byte 3 after the break.
  const impatient = receive("a", { signal: cancel.signal, onProgress });
  const patient = [receive("b"), receive("c")];
  await expect(impatient).rejects.toMatchObject({ name: "AbortError" });
  await Promise.all(patient);
  expect([await saved("b"), await saved("c")]).toEqual([SONG, SONG]);
  expect(ranges).toEqual([undefined, "bytes=3-"]);
});
