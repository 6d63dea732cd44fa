/*
 * Checks how an entry's artwork is chosen: which addresses are accepted, how pictures are copied
 * to the phone, and what stands in without a copy. The address tests use a made-up content server,
 * while the copying test starts a local one and points the shared build settings at it. Those
 * settings are changed in place, so they are set before each test and put back after it.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { sendFile, startMediaServer } from "../../../files/testing/mediaServer";
import { buildSettings } from "../../../platform/buildSettings";
import { catalogArtworkUrl } from "./catalogArtworkUrl";
import { getItemImageFrame } from "./imageFrame";
import { serviceInitials } from "./serviceInitials";
import { DIGITAL_CHAT_IMAGES, DIGITAL_GAME_IMAGES, getDigitalImageSource } from "./shippedPictures";
import { useCatalogArtwork } from "./useCatalogArtwork";

const FILE = "1700000000000-01234567-89ab-4cde-8f01-23456789abcd";
const SERVER = "https://content.example";
/**
 * Read before any hook runs, so it keeps the configured value for `afterEach` to restore.
 */
const contentServerUrl = buildSettings.contentServerUrl;
let server: Awaited<ReturnType<typeof startMediaServer>> | undefined;

// The server's address has the path `/files/`, yet the accepted pictures lie outside it: the
// origin has to match, not this path.
beforeEach(() => Object.assign(buildSettings, { contentServerUrl: `${SERVER}/files/` }));
afterEach(() => Object.assign(buildSettings, { contentServerUrl }));
afterAll(() => server?.stop());

// The refused rows cover the scheme, host, user name, letter case, `..` steps, an extra digit in
// the file name, and anything after the extension. A bare `?` needs its own row because a parsed
// URL reports an empty `search` for it.
test.each([
  [`${SERVER}/digital-catalog/games/free_fire-2/${FILE}.png`, true],
  [`${SERVER}:443/digital-catalog/chat/imo/${FILE}.webp`, true],
  [`${SERVER}/digital-catalog/ozmostore/Cat:7/${FILE}.jpg`, true],
  [`http://content.example/digital-catalog/games/pubg/${FILE}.png`, false],
  [`https://other.example/digital-catalog/games/pubg/${FILE}.png`, false],
  [`https://me@content.example/digital-catalog/games/pubg/${FILE}.png`, false],
  [`${SERVER}/digital-catalog/games/PUBG/${FILE}.png`, false],
  [`${SERVER}/digital-catalog/games/x/../../pubg/${FILE}.png`, false],
  [`${SERVER}/digital-catalog/games/pubg/${FILE}.PNG`, false],
  [`${SERVER}/digital-catalog/games/pubg/1${FILE}.png`, false],
  [`${SERVER}/digital-catalog/games/pubg/${FILE}.png?`, false],
  [`${SERVER}/digital-catalog/games/pubg/${FILE}.png#a`, false],
  ["pubg.png", false],
  [undefined, false],
])("the picture address %s is accepted: %s", (artworkUrl, isAccepted) => {
  // An accepted address comes back in normal form, without the default HTTPS port, and a refused
  // one gives an empty string.
  const expected = isAccepted ? artworkUrl?.replace(":443", "") : "";
  expect(catalogArtworkUrl({ artworkUrl })).toBe(expected);
});

// The address has an accepted form, so only the list of allowed folders can refuse it.
test("only a category's picture may come from the store's folder", () => {
  const game = { artworkUrl: `${SERVER}/digital-catalog/games/pubg/${FILE}.png` };
  expect(catalogArtworkUrl(game, ["ozmostore"])).toBe("");
});

test("an entry shows its picture once it was copied to the phone, and two pictures are copied at a time", async () => {
  const pathOf = (slug: string) => `/digital-catalog/games/${slug}/${FILE}.png`;
  // Each held request adds a function that sends its answer, so the test decides when a download
  // ends.
  const waiting: (() => void)[] = [];
  const slow: Parameters<typeof startMediaServer>[0][string] = (request, response) =>
    void waiting.push(() => sendFile("image/png")(request, response));
  const { address, requests } = (server = await startMediaServer({
    [pathOf("a")]: slow,
    [pathOf("b")]: slow,
    [pathOf("c")]: slow,
  }));
  // Replaces the address from `beforeEach`, as pictures from the local server would otherwise be
  // refused for their origin.
  Object.assign(buildSettings, { contentServerUrl: address("") });
  const show = (slug: string) =>
    renderHook(() => useCatalogArtwork({ artworkUrl: address(pathOf(slug)) })).result;

  // Five entries name four pictures. The repeated `a` must share one request, which leaves `b` as
  // the second download while `missing` and `c` wait.
  const pictures = ["a", "a", "b", "missing", "c"].map(show);
  await waitFor(() => expect(waiting).toHaveLength(2));
  expect(requests).toEqual([pathOf("a"), pathOf("b")]);
  expect(pictures[0]?.current).toBeNull();

  // `splice(0)` empties the list as it answers, so the next wait counts new requests only.
  // `missing` has no held route, so the one that arrives is `c`.
  await act(async () => waiting.splice(0).forEach((answer) => answer()));
  await waitFor(() => expect(waiting).toHaveLength(1));
  waiting[0]?.();
  await waitFor(() => expect(pictures[4]?.current?.uri).toMatch(/^file:/));
  expect(pictures[1]?.current).toEqual(pictures[0]?.current);
  expect(pictures[3]?.current).toBeNull();
});

test("without a copy, the picture that came with the app is looked up by kind", () => {
  // `imageKey` finds the picture where the id names none, and an entry without a type is looked up
  // among the games.
  expect(getDigitalImageSource({ id: "7", imageKey: "pubg" })).toBe(DIGITAL_GAME_IMAGES.pubg);
  expect(getDigitalImageSource({ id: "kafu", type: "chat" })).toBe(DIGITAL_CHAT_IMAGES.kafu);
  expect(getDigitalImageSource({ id: "pubg", type: "chat" })).toBeNull();
  // Every plain object inherits `constructor`, so a lookup that didn't check for own keys would
  // return a function here.
  expect(getDigitalImageSource({ id: "constructor" })).toBeNull();
});

// Two or more words give the first letters of the first two, a single word gives its first two
// letters, and a blank or absent title gives `SV`.
test.each([
  [{ titleEn: "Free Fire Max" }, "FF"],
  [{ title: " ludo " }, "LU"],
  [{ titleEn: "  " }, "SV"],
  [{}, "SV"],
])("%j has the initials %s", (item, initials) => expect(serviceInitials(item)).toBe(initials));

test("if a side of a picture's frame is missing or invalid, it is 512", () => {
  const frameOf = (imageFrame?: object) => Object.values(getItemImageFrame({ imageFrame }));
  expect(frameOf()).toEqual([512, 512]);
  // Each side is judged alone: the text "300" is converted and kept, while the height of 0 becomes
  // 512.
  expect(frameOf({ width: "300", height: 0 })).toEqual([300, 512]);
  expect(frameOf({ width: -4, height: "tall" })).toEqual([512, 512]);
});
