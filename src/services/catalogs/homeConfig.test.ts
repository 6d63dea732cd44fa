/*
 * Checks how long the home configuration is reused, what callers get when requests overlap or
 * fail, and how banner entries are cleaned. Most tests set the clock through `getAt`, so ages are
 * exact and nobody has to wait. Memory and the stored copy are cleared before each test, but the
 * faked time stays until the end, which is why the test with real sign-ins must run before any
 * call of `getAt`.
 */
import { storage } from "../../platform/storage";
import type { ReplyEnvelope } from "../replies";
import { signInToSandbox } from "../testing/sandbox";
import { getHomeConfig, normalizeBannerMedia, resetHomeConfigState } from "./homeConfig";

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const NOON = Date.UTC(2026, 0, 10, 12);
const KEY = "test.home";

/**
 * Until a value is set, the spy passes the real time through.
 */
const clock = jest.spyOn(Date, "now");
const request = jest.fn<Promise<ReplyEnvelope>, []>();
const getAt = (now: number, force = false) => {
  clock.mockReturnValue(now);
  return getHomeConfig(request, storage, KEY, force);
};

beforeEach(async () => {
  resetHomeConfigState();
  request.mockReset().mockResolvedValue({ success: true, banner_text: "أهلًا", north_rate: 0.3 });
  await storage.removeItem(KEY);
});

afterAll(() => clock.mockRestore());

// This test comes first, as a sign-in needs the real time.
test("a reply that arrives after another account has signed in changes nothing", async () => {
  const ask = (force: boolean) => getHomeConfig(request, storage, KEY, force);
  await signInToSandbox();
  let answer = (_reply: ReplyEnvelope) => {};
  request.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  // Sent for the first account and left open while the second signs in and loads its own
  // configuration.
  const late = ask(true);
  await signInToSandbox();
  const held = await ask(true);
  answer({ success: true, banner_text: "للحساب السابق" });
  expect(await late).toBeNull();
  // The same object as before, so the late reply replaced nothing.
  expect(await ask(false)).toBe(held);
});

test("the configuration is used for 15 minutes from memory and for six hours from storage", async () => {
  const first = await getAt(NOON);
  // `toBe` shows that memory answered; after the reset, the copy read from storage can only be
  // equal.
  expect(await getAt(NOON + 14 * MINUTE)).toBe(first);
  resetHomeConfigState();
  expect(await getAt(NOON + 5 * HOUR)).toEqual(first);
  expect(request).toHaveBeenCalledTimes(1);
  // The age counts from the request at noon, not from the reading at five o'clock, so seven hours
  // are too many.
  await getAt(NOON + 7 * HOUR);
  expect(request).toHaveBeenCalledTimes(2);
});

test("a call during a running request gets its result, or the stored copy if it fails", async () => {
  const stored = await getAt(NOON);
  // In the first round the forced call yields null and the other falls back to the stored copy; in
  // the second both get the new text.
  for (const reply of [{ success: false }, { success: true, banner_text: "جديد" }]) {
    resetHomeConfigState();
    request.mockResolvedValueOnce(reply);
    const [forced, shown] = await Promise.all([getAt(NOON, true), getAt(NOON)]);
    expect(shown).toEqual(forced ?? stored);
  }
  // One request at the start and one per round: the unforced calls sent none.
  expect(request).toHaveBeenCalledTimes(3);
});

test("a failed request returns the copy in memory, never the stored one", async () => {
  const held = await getAt(NOON);
  request.mockResolvedValue({ success: false, network_error: true });
  expect(await getAt(NOON, true)).toBe(held);
  resetHomeConfigState();
  // A stored copy still exists, but a forced call whose request fails must not pass it off as new.
  expect(await getAt(NOON, true)).toBeNull();
});

test("fields that the server left out get their defaults", async () => {
  expect(await getAt(NOON)).toMatchObject({
    banner_active: 0,
    banner_text: "أهلًا",
    banner_img: "",
    banner_media: [],
    ym_active: 0,
    north_exchange_rate: 0.3,
    updated_at: expect.stringMatching(/^\d{4}-\d\d-\d\dT/),
  });
});

test("the banner has those of the first eight entries that have an https address and a known type", () => {
  // Untidy on purpose: spaces and capitals are cleaned, the negative width becomes 0, and a
  // picture loses its poster.
  const picture = {
    key: " a ",
    url: " HTTPS://cdn.example/a.png ",
    type: "Image ",
    poster_url: "https://cdn.example/p",
    width: -4,
  };
  const video = {
    url: "https://cdn.example/v.mp4",
    type: "video",
    poster_url: "https://cdn.example/p",
    link_url: "http://x",
  };
  const refused = [{ ...picture, url: "http://cdn.example/a.png" }, { ...picture, type: "audio" }, null];
  const tooLong = { ...picture, url: `https://cdn.example/${"a".repeat(1800)}` };

  const media = normalizeBannerMedia(
    JSON.stringify([...refused, tooLong, picture, video, video, video, video]),
  );

  // Nine entries go in, and the cut at eight comes before the filter: three refused, one too long,
  // one picture and three videos. That leaves four; the last video is never looked at.
  expect(media).toHaveLength(4);
  expect(media[0]).toMatchObject({
    id: "a",
    url: "https://cdn.example/a.png",
    type: "image",
    posterUrl: "",
    width: 0,
  });
  // Without a key the address serves as the id, and a link that isn't https is emptied.
  expect(media[1]).toMatchObject({ id: video.url, posterUrl: "https://cdn.example/p", linkUrl: "" });
  expect(normalizeBannerMedia("not json")).toEqual([]);
});
