/*
 * Checks when the resolvers reuse a link, when they ask the server for a new one and when they
 * refuse. Each test builds fresh resolvers around a fake lookup that answers with a single order,
 * so no renewed link carries over between tests. A fixed clock makes the expiry limits exact, and
 * the number of lookups shows whether a link was reused.
 */
import type { ReplyEnvelope } from "../../../services/replies";
import { createMusicGeneratedResolver, createMusicOriginalResolver } from "./linkRenewal";

/**
 * The resolvers get this instant as their clock, and expiry times are offsets from it, so the
 * limit of thirty seconds can be tested to the millisecond.
 */
const NOW = Date.parse("2026-01-01T00:00:00Z");
const after = (milliseconds: number) => new Date(NOW + milliseconds).toISOString();
const links = (name: string, playbackExpiresAt = after(60_000)) => ({
  streamUrl: `https://media.example/${name}`,
  playbackExpiresAt,
});

/**
 * Exactly at the limit: the resolver wants more than 30,000 ms left, so this link and the one
 * below count as expiring and have to be renewed.
 */
const track = { generatedOrderId: "o1", generatedAudioId: "t1", ...links("old", after(30_000)) };
const recording = { originalOrderId: "o1", originalUploadId: "u1", ...links("old", after(30_000)) };

/**
 * Both resolvers share one `lookup`, so its call count covers both, but each keeps its own renewed
 * links.
 */
function resolvers(order: object, isCurrent = () => true) {
  const lookup = jest.fn(async (): Promise<ReplyEnvelope> => ({
    success: true,
    data: { items: [{ orderId: "o1", ...order }] },
  }));
  const options = { lookup, isCurrent, now: () => NOW };
  return {
    lookup,
    generated: createMusicGeneratedResolver(options),
    original: createMusicOriginalResolver(options),
  };
}

const finished = { status: "completed", tracks: [{ id: "t1", ...links("new") }] };
const reusable = {
  canReuseOriginalUpload: true,
  originalUpload: { id: "u1", url: "https://media.example/new", playbackExpiresAt: after(60_000) },
};

test("a link that is valid for more than thirty seconds is used unchanged", async () => {
  const { lookup, generated, original } = resolvers({});
  // One millisecond above the limit. The order given to the fake server has no tracks, so a
  // renewal would fail here.
  const lasting = links("old", after(30_001));
  const expected = { streamUrl: lasting.streamUrl, downloadUrl: lasting.streamUrl };
  expect(await generated({ ...track, ...lasting })).toEqual(expected);
  expect(await original({ ...recording, ...lasting })).toEqual(expected);
  expect(lookup).not.toHaveBeenCalled();
});

test("an expired link is renewed, even if it is valid by the phone's slow clock", async () => {
  const { generated } = resolvers(finished);
  const seemsGood = { ...track, ...links("old", after(3_600_000)) };
  expect(await generated(seemsGood)).toMatchObject({ streamUrl: "https://media.example/old" });
  // `true` reports that the link failed in use, which overrules an hour of apparent validity. The
  // last call then gets the new link without that flag, because renewed links are looked at before
  // the source's own.
  expect(await generated(seemsGood, true)).toMatchObject({ streamUrl: "https://media.example/new" });
  expect(await generated(seemsGood)).toMatchObject({ streamUrl: "https://media.example/new" });
});

test("a link that expires soon is renewed once for simultaneous requests, and then reused", async () => {
  const { lookup, generated, original } = resolvers({ ...finished, ...reusable });
  const renewed = { streamUrl: "https://media.example/new", downloadUrl: "https://media.example/new" };
  // The second call starts before the first lookup has answered and joins it. The third finds the
  // kept link with 60 seconds left, so three calls cost one lookup. The recording's resolver then
  // has to ask for itself.
  expect(await Promise.all([generated(track), generated(track)])).toEqual([renewed, renewed]);
  expect(await generated(track)).toEqual(renewed);
  expect(lookup).toHaveBeenCalledTimes(1);
  expect(await original(recording)).toEqual(renewed);
  expect(lookup).toHaveBeenLastCalledWith({ orderId: "o1", limit: 1, includeProcessing: true });
});

test("a track is found under every field name that the lists read", async () => {
  const track = { audioId: "t1", audioUrl: "https://media.example/new", playback_expires_at: after(60_000) };
  const { generated } = resolvers({ status: "SUCCESS", tracks: [track] });
  // Already expired, so the expected address can only come from the server's reply.
  const old = { generatedOrderId: "o1", generatedAudioId: "t1", ...links("old", after(0)) };
  expect(await generated(old)).toMatchObject({ streamUrl: track.audioUrl, downloadUrl: track.audioUrl });
});

test("a renewed track is streamed from its streaming address, if the server sends two", async () => {
  const url = "https://media.example/file";
  const { generated } = resolvers({ status: "completed", tracks: [{ id: "t1", url, ...links("new") }] });
  expect(await generated(track)).toEqual({ streamUrl: "https://media.example/new", downloadUrl: url });
});

test("a renewed link is used, even if it has expired by the phone's clock", async () => {
  // This link expired an hour before the test's clock. A freshly loaded link is handed out without
  // a check of its expiry.
  const { generated } = resolvers({
    ...finished,
    tracks: [{ id: "t1", ...links("new", after(-3_600_000)) }],
  });
  expect(await generated(track)).toMatchObject({ streamUrl: "https://media.example/new" });
});

// Each order has to fail for both resolvers. Those built on `finished` have no uploaded recording,
// and those built on `reusable` have no finished track, so each row spoils the one part that would
// otherwise have worked.
test.each([
  ["that is still running", { ...finished, status: "processing" }],
  ["whose files have expired", { ...finished, mediaExpired: true }],
  ["without the track", { ...finished, tracks: [] }],
  ["without a link", { ...finished, tracks: [{ id: "t1" }] }],
  ["with another recording", { ...reusable, originalUpload: { ...reusable.originalUpload, id: "u2" } }],
  ["whose recording is withdrawn", { ...reusable, canReuseOriginalUpload: false }],
])("an order %s gives an error instead of a link", async (_name, order) => {
  const { generated, original } = resolvers(order);
  await expect(generated(track)).rejects.toThrow("تعذّر تحديث رابط تشغيل الأغنية. حاول مجددًا.");
  await expect(original(recording)).rejects.toThrow("تعذّر تجديد رابط التسجيل. حاول تشغيله مجددًا.");
});

test("a reply that arrives after a change of account is dropped", async () => {
  let isCurrent = true;
  const { generated } = resolvers(finished, () => isCurrent);
  // Not awaited yet: the resolver's first account check passes during this call. The flag changes
  // before the reply is handled, so it's the second check, after the lookup, that rejects.
  // Changing it earlier would end the call before the server was asked.
  const asking = generated(track);
  isCurrent = false;
  await expect(asking).rejects.toThrow("تعذّر تحديث رابط تشغيل الأغنية");
});
