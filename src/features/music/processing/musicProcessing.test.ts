/*
 * Runs the song tools from opening a request to the paid order, against the sandbox server.
 * `openSong` buys and finishes a song and `openStudio` opens a tool on it; the tests then press
 * the main button, which first asks for a price and on the next press orders at that price. What
 * the user sees is read from `shown()`, and `paid()` proves that nothing was charged twice.
 * `closeAll` followed by a new studio plays a restart: the new one knows just what the server and
 * the phone's storage kept.
 */
import { asRecord } from "../../../lib/values";
import { fileInfo, cacheFolder, writeText } from "../../../platform/files";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import { API } from "../../../services/api";
import type { ReplyEnvelope } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl } from "../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../services/testing/signInBeforeEach";
import type { LyricVideoJob } from "../../lyrics/video";
import { normalizeMusicCoverCatalog } from "../catalog/coverCatalog";
import { createMusicGeneratedResolver, type MusicPlaybackSource } from "../playback/linkRenewal";
import { getHistoryItems, type MusicOrder } from "../replies/musicOrders";
import { createMusicProcessing } from "./musicProcessing";
import type { ProcessingOptions } from "./placeTrackProcess";
import type { MusicProcess } from "./trackProcesses";

/** Uses the sandbox server, where tags in the song's lyrics choose the outcome. */

jest.mock("../../../platform/nativeModules", () => {
  // One module is replaced by an empty object, so that it counts as present. The other names still
  // reach the actual lookup.
  const actual = jest.requireActual("../../../platform/nativeModules");
  const getNativeModule = (name: string) => (name === "SarvoLyricVideo" ? {} : actual.getNativeModule(name));
  return { ...actual, getNativeModule };
});

/**
 * What `openSong` costs. `paid` subtracts it once, so a test that buys two songs has to add it to
 * its expected sum.
 */
const SONG_PRICE = 700;
const PICTURE = `${cacheFolder}picture.jpg`;

const { account, closeAfterTest, closeAll, paid: paidInAll } = signInBeforeEach({ balance: 10_000 });

// Written before each test because a studio drops the picture it still holds when its request
// closes.
beforeEach(() => writeText(PICTURE, "picture"));

/** Orders a song, waits until it is finished, and opens a tool for its first track. */
async function openSong(title: string, operation: MusicProcess) {
  const song = { operation: "generate", title, lyrics: "يا طير يا مسافر", style: "Yemeni folk" };
  const { data } = await API.quoteAiMusicCover(song);
  const { quoteId } = asRecord(data);
  // The quote's id makes the transaction id unique, so a second song in one test isn't taken for a
  // repeat of the first.
  await API.createAiMusicCover({ ...song, quoteId, client_trx_id: `song-${String(quoteId)}` });
  // The newest order comes first, so this is the song that was just bought.
  const [order] = await history();
  // The sandbox finishes an order after two checks. Tools open for completed orders alone.
  for (let check = 0; check < 2; check += 1) await API.checkAiMusicCover({ orderId: order?.orderId });
  return openStudio(operation);
}

/**
 * Tool orders are included here, so the tests can count them next to the songs.
 */
const history = async () =>
  getHistoryItems(await API.getAiMusicCoverHistory({ limit: 50, includeProcessing: true }));

/**
 * Without `held` the studio starts from the server's current list. A test passes an older list to
 * show what happens when a purchase isn't in it yet.
 */
async function openStudio(operation: MusicProcess, held?: MusicOrder[]) {
  const processing = createMusicProcessing(getAccountScope(account));
  closeAfterTest(processing.open());
  const orders = held ?? (await history());
  const options = {
    catalog: normalizeMusicCoverCatalog(await API.getAiMusicCoverCatalog()),
    history: orders,
    paymentMethod: "wallet",
    // No earlier upload is ever remembered, so a recording has to be uploaded anew.
    readUpload: () => null,
    rememberUpload: () => undefined,
    discardUpload: () => undefined,
    loadHistory: jest.fn<Promise<ReplyEnvelope | null>, []>(() => API.getAiMusicCoverHistory({ limit: 50 })),
    downloadLink: jest.fn(async (_song: MusicPlaybackSource) => "https://media.example/song.mp3"),
    onSubmitted: jest.fn(),
    onReconcile: jest.fn(async () => undefined),
    onTimelineReady: jest.fn(),
  } satisfies ProcessingOptions;
  // Skips the tool orders, which may be newer, and takes the latest song.
  const song = orders.find((order) => order.operation === "generate");
  const [track] = song?.tracks ?? [];
  if (!song || !track) throw new Error("The song isn't there.");
  // Without an argument the same tool is opened again, which replaces the open request and loses
  // its price.
  const open = (next = operation) => processing.openTrack(next, song, track, options);
  open();
  // The spread comes first, so that `open` here means opening a tool and not the store's own
  // `open`, which was already called above.
  return {
    ...processing,
    options,
    song,
    open,
    press: () => processing.execute(options),
    shown: () => processing.snapshot().composer,
  };
}

/**
 * Answers the question about an earlier order whose outcome is unknown. A press that raises it
 * can't finish before the answer, so the tests start the press, call this, and await the press
 * last.
 */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

/**
 * Disturbs a request of this test's account. By default that is the creation of an order; "check"
 * aims at the status request instead.
 */
const breakNext = (kind: string, reply = {}, request = "create") =>
  sandboxControl("fault", { path: `/api/music/cover/${request}`, kind, phone: account.phone, reply });

/** What the song's tools have cost. */
const paid = async () => (await paidInAll()) - SONG_PRICE;

test("a confirmed price makes one order, however often the button is pressed", async () => {
  const studio = await openSong("يا طير", "separation");
  // The first press sets `busy` before it waits for anything, so the second returns at once.
  // Together they fetch a price and don't go on to order.
  await Promise.all([studio.press(), studio.press()]);
  expect(studio.shown()).toMatchObject({ quote: { price: 350, currency: "YER" }, error: "" });
  // The mode is part of what is sent to the server, so the price no longer applies and the next
  // press asks again.
  studio.change({ separationMode: "split_stem" });
  expect(studio.shown()?.quote).toBeNull();

  await studio.press();
  expect(await paid()).toBe(0);
  await Promise.all([studio.press(), studio.press()]);
  expect(studio.shown()).toBeNull();
  expect(studio.options.onSubmitted).toHaveBeenCalledTimes(1);
  expect(studio.options.onReconcile).toHaveBeenCalledTimes(1);
  expect(await history()).toMatchObject([{ operation: "separation" }, { operation: "generate" }]);
  expect(await paid()).toBe(350);
});

test("after a lost reply and a restart, the same order can be resumed, however it is written", async () => {
  const studio = await openSong("يا طير #lost", "extend");
  await studio.press();
  await studio.press();
  // The price stays next to the error, because the order may have gone through and isn't known to
  // be refused.
  expect(studio.shown()).toMatchObject({
    quote: { price: 600 },
    error: expect.stringMatching(/لم تتأكد نتيجة الطلب/),
  });
  expect(studio.options.onReconcile).toHaveBeenCalled();

  closeAll();
  const restarted = await openStudio("extend");
  // The new title makes a different request, yet the earlier order must still be offered for
  // resumption.
  restarted.change({ title: "يا طير ٢" });
  await restarted.press();
  const ordering = restarted.press();
  await answer("متابعة السابق");
  await ordering;
  expect(restarted.options.onSubmitted).toHaveBeenCalledTimes(1);
  expect(await history()).toHaveLength(2);
  // One extension at 600. A second order would make it 1200.
  expect(await paid()).toBe(600);
});

test("resuming the order of another song keeps what was entered for this one, and doesn't order it", async () => {
  const earlier = await openSong("الأولى", "extend");
  await earlier.press();
  await breakNext("cut");
  await earlier.press();
  closeAll();

  const studio = await openSong("الثانية", "extend");
  // This text has to survive the resumption of the first song's order.
  studio.change({ lyrics: "كلمات العميل الثاني" });
  await studio.press();
  const ordering = studio.press();
  await answer("متابعة السابق");
  await ordering;
  // The message starts with the earlier song's name, and the price is gone, so the next press
  // can't order by accident.
  expect(studio.shown()).toMatchObject({
    lyrics: "كلمات العميل الثاني",
    quote: null,
    error: expect.stringMatching(/^تمديد أغنية «الأولى»:\nتم إرسال هذا الطلب/),
  });
  // 700 for the second song and 600 for the first one's extension: nothing was ordered for the
  // second.
  expect(await paid()).toBe(SONG_PRICE + 600);
});

test("a price request can be cancelled, but the sheet stays open while an order is being sent", async () => {
  const studio = await openSong("أغنية", "extend");
  // Not awaited, so that the request is closed while its price is still on the way.
  const pricing = studio.press();
  studio.close();
  expect(studio.snapshot()).toMatchObject({ composer: null, busy: false });
  studio.open("separation");
  // The late price belongs to a press that is no longer the newest. It may neither appear in the
  // new request nor change `busy`.
  await pricing;
  expect(studio.snapshot()).toMatchObject({
    composer: { operation: "separation", quote: null },
    busy: false,
  });

  await studio.press();
  // Closed before sending has begun, so the confirmed press gives up and nothing is charged.
  const giveUp = studio.press();
  studio.close();
  await giveUp;
  expect(await paid()).toBe(0);

  studio.open("separation");
  await studio.press();
  const { createAiMusicCover } = API;
  // By the time the order is sent `isOrdering` is set, so `close` has no effect. The captured
  // original then sends the order as usual.
  jest.spyOn(API, "createAiMusicCover").mockImplementation((body) => {
    studio.close();
    expect(studio.snapshot()).toMatchObject({ composer: { operation: "separation" }, busy: true });
    return createAiMusicCover(body);
  });
  await studio.press();
  expect(await paid()).toBe(350);
  expect(studio.snapshot()).toMatchObject({ composer: null, busy: false, isOrdering: false });
});

test("a refused order says why and needs a new price; a price of 0 can't be confirmed", async () => {
  const studio = await openSong("يا طير", "extend");
  studio.change({ title: "#refuse" });
  await studio.press();
  await studio.press();
  // A refusal drops the price, so pressing again asks for a new one instead of repeating the
  // order.
  expect(studio.shown()).toMatchObject({ quote: null, error: "رصيدك غير كافٍ." });
  studio.change({ title: "#free" });
  await studio.press();
  expect(studio.shown()).toMatchObject({ quote: null, error: "تعذر اعتماد السعر." });
  expect(await paid()).toBe(0);
});

test("timed words that arrive late are fetched without paying again", async () => {
  const studio = await openSong("يا طير #wordless", "lyrics_timing");
  // The options of the video are checked before any price is asked, so a request without a picture
  // stops here.
  await studio.press();
  expect(studio.shown()?.error).toBe("اختر صورة من المعرض قبل عرض السعر.");
  studio.change({ imageUri: PICTURE });
  await studio.press();
  await studio.press();
  const [timing] = await history();
  // The paid order's id is now in the request. It takes precedence over a price, so the next press
  // fetches the words.
  expect(studio.shown()).toMatchObject({
    reusableTimingOrderId: timing?.orderId,
    error: expect.stringMatching(/أعد المحاولة من هنا دون أن تدفع/),
  });

  await studio.press();
  // The four words of the song's lyrics, compared without their times.
  const words = [{ word: "يا " }, { word: "طير " }, { word: "يا " }, { word: "مسافر" }];
  const job = { orderId: timing?.orderId, audioUrl: studio.song.tracks[0]?.downloadUrl, imageUri: PICTURE };
  expect(studio.options.onTimelineReady).toHaveBeenCalledWith(
    expect.objectContaining({ ...job, words: words.map((word) => expect.objectContaining(word)) }),
  );
  expect(studio.shown()).toBeNull();
  closeAll();
  // The picture was handed over to the video job, so closing the studio must leave it in place.
  expect((await fileInfo(PICTURE)).exists).toBe(true);

  // Later, another video of the same song is made.
  const quote = jest.spyOn(API, "quoteAiMusicCover");
  // The new studio remembers no purchases of its own and finds the paid timing in the list from
  // the server.
  const later = await openStudio("lyrics_timing");
  later.change({ imageUri: PICTURE });
  await later.press();
  expect(later.options.onTimelineReady).toHaveBeenCalledTimes(1);
  expect(quote).not.toHaveBeenCalled();
  expect(await paid()).toBe(250);
});

test("a resumed order brings the words of its own song, not of the one that is open", async () => {
  const earlier = await openSong("الأولى", "lyrics_timing");
  earlier.change({ imageUri: PICTURE });
  await earlier.press();
  await breakNext("cut");
  await earlier.press();
  closeAll();

  // The first studio may have taken the picture with it when it closed.
  await writeText(PICTURE, "picture");
  const studio = await openSong("الثانية", "lyrics_timing");
  studio.change({ imageUri: PICTURE });
  await studio.press();
  // The resumption itself fails this time, so the first song's order stays open and is offered
  // again on the next press.
  await breakNext("drop");
  const lost = studio.press();
  await answer("متابعة السابق");
  await lost;
  expect(studio.shown()?.error).toMatch(/^فيديو كلمات «الأولى»:\nلم تتأكد/);
  const resumed = studio.press();
  await answer("متابعة السابق");
  await resumed;
  // The words that came belong to the first song and mustn't end up in the second one's video. The
  // second keeps its price.
  expect(studio.options.onTimelineReady).not.toHaveBeenCalled();
  expect(studio.shown()).toMatchObject({ quote: { price: 250 }, error: expect.stringMatching(/«الأولى»/) });

  await studio.press();
  expect(studio.options.onTimelineReady).toHaveBeenCalledWith(expect.objectContaining({ title: "الثانية" }));
  // Reopening the tool finds the timing that was just bought for this song.
  studio.open();
  expect(studio.shown()?.reusableTimingOrderId).toBe((await history())[0]?.orderId);
  // 700 for the second song and 250 for the timing of each song, 1200 in all.
  expect(await paid()).toBe(SONG_PRICE + 2 * 250);
});

test("timed words whose reply was lost are found although the server refuses the order's copy", async () => {
  // From here on the sandbox answers a repeated order with a refusal as a duplicate, so the words
  // can't come from sending it again.
  await sandboxControl("repeats", { phone: account.phone, kind: "duplicate" });
  const studio = await openSong("يا طير", "lyrics_timing");
  studio.change({ imageUri: PICTURE });
  await studio.press();
  await breakNext("cut");
  await studio.press();
  expect(studio.options.onTimelineReady).not.toHaveBeenCalled();
  // The state of an order needn't contain its id.
  const data = { status: "completed", alignedWords: [{ word: "يا", startS: 0, endS: 1 }] };
  // The words must be accepted from this reply even though it doesn't name its order.
  await breakNext("reply", { success: true, data }, "check");
  await studio.press();
  expect(studio.options.onTimelineReady).toHaveBeenCalledTimes(1);
  expect(await paid()).toBe(250);
});

test("after a restart, words that arrived late are found although the server refuses the order's copy", async () => {
  await sandboxControl("repeats", { phone: account.phone, kind: "duplicate" });
  const first = await openSong("يا طير #wordless", "lyrics_timing");
  first.change({ imageUri: PICTURE });
  await first.press();
  // The order is paid here, but its words are still outstanding when the studio closes.
  await first.press();
  closeAll();

  await writeText(PICTURE, "picture");
  const studio = await openStudio("lyrics_timing");
  studio.change({ imageUri: PICTURE });
  // Asks for the price. The question about the earlier order comes with the next press.
  await studio.press();
  const resumed = studio.press();
  await answer("متابعة السابق");
  await resumed;
  expect(studio.options.onTimelineReady).toHaveBeenCalledTimes(1);
  expect(await paid()).toBe(250);
});

test("if the reply to an order for timed words lacks its id, the next press fetches the words", async () => {
  const studio = await openSong("يا طير", "lyrics_timing");
  studio.change({ imageUri: PICTURE });
  await studio.press();
  // The reply says that the order is pending but gives no id by which to check it later.
  await breakNext("reply", { RC: 2, pending: true });
  await studio.press();
  expect(studio.shown()?.error).toMatch(/أعد المحاولة من هنا دون أن تدفع/);
  await studio.press();
  expect(studio.options.onTimelineReady).toHaveBeenCalledTimes(1);
  expect(await paid()).toBe(250);
});

test("words are timed once, even if the phone's list is older than the purchase or can't be loaded", async () => {
  const studio = await openSong("يا طير", "lyrics_timing");
  studio.change({ imageUri: PICTURE });
  await studio.press();
  // The colour shapes the video but isn't sent with the order, so the price survives.
  studio.change({ color: "#FF4D6D" });
  expect(studio.shown()?.quote).toMatchObject({ price: 250 });
  await studio.press();
  expect(studio.options.onTimelineReady).toHaveBeenCalledWith(expect.objectContaining({ title: "يا طير" }));
  // The song's own link is still valid, so it isn't renewed.
  const [{ freshAudioUrl }] = studio.options.onTimelineReady.mock.calls[0] as [LyricVideoJob];
  const lookup = jest.fn();
  const resolve = createMusicGeneratedResolver({ lookup });
  // Sends the job's link through the real resolver. Its `lookup` would be called if the link had
  // to be renewed.
  studio.options.downloadLink.mockImplementation(async (song) => (await resolve(song)).downloadUrl ?? "");
  expect(typeof freshAudioUrl === "function" && (await freshAudioUrl(false))).toBe(
    studio.song.tracks[0]?.downloadUrl,
  );
  expect(lookup).not.toHaveBeenCalled();

  // The studio's list is older than the purchase.
  studio.open();
  // The list handed to this studio predates the purchase, so the id comes from the studio's own
  // memory.
  expect(studio.shown()?.reusableTimingOrderId).toBeTruthy();

  // Neither the old list nor the empty memory of this studio knows the purchase, so it has to load
  // the list before naming a price.
  const elsewhere = await openStudio("lyrics_timing", studio.options.history);
  elsewhere.change({ imageUri: PICTURE });
  elsewhere.options.loadHistory.mockResolvedValueOnce(null);
  await elsewhere.press();
  // When the list can't be loaded, no price is shown, since the user might pay for the same words
  // again.
  expect(elsewhere.shown()).toMatchObject({ quote: null, error: expect.stringMatching(/لم يُشترَ من قبل/) });
  await elsewhere.press();
  // The list loads this time. The press shows that the words are already bought, and the one after
  // it makes the video.
  expect(elsewhere.shown()).toMatchObject({ quote: null, reusableTimingOrderId: expect.any(String) });
  await elsewhere.press();
  expect(elsewhere.options.onTimelineReady).toHaveBeenCalledTimes(1);
  expect(await paid()).toBe(250);
});

test("a track that was converted before is free", async () => {
  const studio = await openSong("يا طير", "wav");
  await studio.press();
  await studio.press();
  const [{ orderId } = { orderId: "" }] = await history();

  studio.open();
  // The conversion isn't finished yet, so the running order is handed over again instead of a
  // second one being priced.
  await studio.press();
  expect(studio.shown()).toBeNull();
  expect(studio.options.onSubmitted).toHaveBeenLastCalledWith(expect.objectContaining({ orderId }), null);

  // Two checks complete the conversion, as with the song in `openSong`.
  await API.checkAiMusicCover({ orderId });
  await API.checkAiMusicCover({ orderId });
  studio.open();
  await studio.press();
  expect(studio.shown()).toMatchObject({ quote: null, ready: { orderId, tracks: [{ format: "wav" }] } });
  // With `ready` set the main button does nothing, so the total stays at one conversion for 150.
  await studio.press();
  expect(await paid()).toBe(150);
});

test("a recording of the phone is uploaded and separated", async () => {
  const studio = await openSong("يا طير", "wav");
  const uri = `${cacheFolder}song.mp3`;
  await writeText(uri, "sound");
  const recording = { uri, fileName: "song.mp3", mimeType: "audio/mpeg", fileSize: 5, duration: 20 };
  // An empty file is turned away before a request opens. The same recording with its 5 bytes is
  // accepted.
  expect(studio.openUploaded({ ...recording, fileSize: 0 }, studio.options)).toBe(false);
  expect(studio.openUploaded(recording, studio.options)).toBe(true);
  await studio.press();
  await studio.press();
  expect(studio.options.onSubmitted).toHaveBeenCalledWith(expect.anything(), recording);
  // An uploaded recording has no source order. The `{}` matches the song that `openSong` bought.
  expect(await history()).toMatchObject([{ operation: "separation", sourceOrderId: "" }, {}]);
  expect(await paid()).toBe(350);
});

test("resuming the order of another recording of the phone keeps this one open", async () => {
  const studio = await openSong("يا طير", "wav");
  // Opens a recording and stops at its price, so that the next press would order it.
  const price = async (fileName: string) => {
    const uri = `${cacheFolder}${fileName}`;
    await writeText(uri, "sound");
    studio.openUploaded({ uri, fileName, mimeType: "audio/mpeg", fileSize: 5, duration: 20 }, studio.options);
    await studio.press();
  };
  await price("first.mp3");
  await breakNext("cut");
  await studio.press();
  await price("second.mp3");
  const ordering = studio.press();
  await answer("متابعة السابق");
  await ordering;
  const error = expect.stringMatching(/«first.mp3»:\nتم إرسال هذا الطلب/);
  // The second recording stays open without a price, while the message names the first.
  expect(studio.shown()).toMatchObject({ sourceTitle: "second.mp3", quote: null, error });
  expect(await paid()).toBe(350);
});

test("the song's own lyrics are filled in for a replacement, but never over what was typed meanwhile", async () => {
  const studio = await openSong("يا طير", "replace");
  expect(studio.shown()).toMatchObject({ editContextLoading: true, infillEndS: "15", fullLyrics: "" });
  // Typed while the song's texts are on their way, so the loaded style mustn't replace it.
  studio.change({ tags: "هادئ" });
  // Opening the tool doesn't wait for the texts, so the test polls until the flag is cleared.
  while (studio.shown()?.editContextLoading) await new Promise((resolve) => setTimeout(resolve, 5));
  expect(studio.shown()).toMatchObject({ fullLyrics: "يا طير يا مسافر", tags: "هادئ", title: "يا طير" });

  // A late reply for a closed request doesn't change another one.
  const fetched = jest.spyOn(API, "getAiMusicCoverHistory");
  // The first opening starts to load texts and the second replaces its request before they arrive.
  studio.open();
  studio.open("extend");
  await fetched.mock.results[0]?.value;
  // Gives the code behind the reply time to run. Merging the texts would have filled the title,
  // which has to stay empty.
  await new Promise((resolve) => setTimeout(resolve, 5));
  expect(studio.shown()).toMatchObject({ operation: "extend", title: "" });
});

test("a reply that arrives after the studio was left shows nothing, but updates the balance", async () => {
  const studio = await openSong("يا طير", "separation");
  await studio.press();
  const { createAiMusicCover } = API;
  jest.spyOn(API, "createAiMusicCover").mockImplementation((body) => {
    // Leaves the studio at the moment the order goes out. The charge still happens, which is why
    // the balance must be refreshed although nothing is shown.
    closeAll();
    return createAiMusicCover(body);
  });
  await studio.press();
  expect(studio.options.onSubmitted).not.toHaveBeenCalled();
  expect(studio.options.onReconcile).toHaveBeenCalledTimes(1);
});
