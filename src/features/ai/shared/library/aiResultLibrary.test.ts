import { sendFile, startMediaServer } from "../../../../files/testing/mediaServer";
import { deleteFile, fileInfo } from "../../../../platform/files";
import { storage } from "../../../../platform/storage";
import { aiResultDirectory, persistVoiceResult } from "./aiResultFiles";
import { aiResults } from "./aiResultRepository";
import { createAiResultLibrary } from "./useAiResultLibrary";

let scope = "";
let accounts = 41;

beforeEach(() => {
  accounts += 1;
  scope = `account:${accounts}`;
});

const keyOf = (kind: string) => `@sarvo_ai_results_v1:${scope}:${kind}`;

test("what is written comes first and over what is stored, without hiding what it leaves open", async () => {
  const createdAt = "2026-01-02T03:04:05.000Z";
  await aiResults.put(scope, "image", { id: "a", createdAt, title: "محل", status: "created" });
  await aiResults.put(scope, "image", { id: "b" });
  const items = await aiResults.putMany(scope, "image", [
    { id: "c", createdAt },
    { id: "a", createdAt: "2027-01-01T00:00:00.000Z", title: undefined, status: "ready" },
  ]);
  expect(items).toEqual([
    { id: "c", createdAt },
    { id: "a", createdAt, title: "محل", status: "ready" },
    { id: "b", createdAt: expect.any(String) },
  ]);
  expect(await aiResults.remove(scope, "image", "c")).toHaveLength(2);
  await expect(aiResults.put(scope, "image", { id: " " })).rejects.toThrow("مرجع النتيجة غير صالح.");
});

test("only the music history has an end", async () => {
  const records = Array.from({ length: 60 }, (_, index) => ({ id: String(index) }));
  expect(await aiResults.putMany(scope, "image", records)).toHaveLength(60);
  const history = await aiResults.putMany(scope, "music-orders", records);
  expect(history.map(({ id }) => id)).toEqual(records.slice(0, 50).map(({ id }) => id));
});

test.each(['{"version":2,"items":[]}', '{"version":1}', "broken"])(
  "a stored value that cannot be read stays: %s",
  async (stored) => {
    await storage.setItem(keyOf("image"), stored);
    await expect(aiResults.put(scope, "image", { id: "a" })).rejects.toThrow();
    expect(await storage.getItem(keyOf("image"))).toBe(stored);

    const library = createAiResultLibrary(scope, "image");
    await library.reload();
    expect(library.snapshot()).toMatchObject({
      items: [],
      loading: false,
      error: expect.stringMatching(/أعد المحاولة/),
    });
  },
);

test("the write that began last says what a screen shows", async () => {
  const library = createAiResultLibrary(scope, "video");
  const shown: number[] = [];
  library.subscribe(() => shown.push(library.snapshot().items.length));
  await Promise.all([library.reload(), library.remember({ id: "a" }), library.remember({ id: "b" })]);
  expect(shown).toEqual([2]);
  expect(library.snapshot().items.map(({ id }) => id)).toEqual(["b", "a"]);
});

test("a result's file comes once, whatever is stored of the result meanwhile", async () => {
  const send = sendFile("image/webp");
  const server = await startMediaServer({ "/a.png": (...exchange) => setTimeout(send, 50, ...exchange) });
  const library = createAiResultLibrary(scope, "image");
  const record = await library.remember({ id: "a", url: server.address("/a.png"), status: "created" });

  const pins = [library.pin(record), library.pin(record)];
  await library.remember({ id: "a", status: "ready" });
  const [pinned] = await Promise.all(pins);
  expect(pinned).toMatchObject({ status: "ready", mimeType: "image/webp", size: 7 });
  expect(pinned?.localUri).toMatch(/\/image\/\d+_\w+\.webp$/);
  expect(await library.pin(record)).toEqual(pinned);
  expect(server.requests).toHaveLength(1);

  await deleteFile(pinned?.localUri ?? "");
  expect((await library.pin(record)).localUri).not.toBe(pinned?.localUri);
  expect(server.requests).toHaveLength(2);
  server.stop();
});

test("each account has its folders, and who has none keeps no files", async () => {
  expect(await aiResultDirectory("account:42", "voice")).toMatch(
    /sarvo-ai-library\/006100630063006f0075006e0074003a00340032\/voice\/$/,
  );
  await expect(aiResultDirectory("unbound", "voice")).rejects.toThrow("تعذر تحديد مساحة حفظ الحساب.");

  const { localUri, size } = await persistVoiceResult(scope, { base64Audio: "AP+A", fileName: "ad.wav" });
  expect(localUri).toMatch(/\.wav$/);
  expect(await fileInfo(localUri)).toMatchObject({ size });
  const empty = persistVoiceResult(scope, { base64Audio: "", fileName: "ad.wav" });
  await expect(empty).rejects.toThrow("تعذر حفظ الملف الصوتي داخل التطبيق.");
});
