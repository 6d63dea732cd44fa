/*
 * Tests AI songs and covers from the price to the finished track, against a sandbox server in
 * which single calls are broken or replaced. A typical test opens a studio, asks for a price,
 * confirms it, and then compares the studio's state, the listed titles and the amount paid.
 * Several tests open a second studio for the same account, to see what is remembered of an order
 * whose result stayed unknown. Faults and one-time spies are set just before the call that they
 * should hit, so their place in a test matters.
 */
import { waitFor } from "@testing-library/react";
import * as putFile from "../../../files/putFile";
import { moveClock, speedUpTimers } from "../../../lib/testing/clock";
import { plain } from "../../../lib/testing/plain";
import { fileInfo } from "../../../platform/files";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import { API } from "../../../services/api";
import { keepOpenOrder, type OpenOrder, readOpenOrders } from "../../../services/openOrders";
import { subscribeOperationsMutations } from "../../../services/operations/mutations";
import * as serverClock from "../../../services/serverClock";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl } from "../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../services/testing/signInBeforeEach";
import { isWorkUnderWay } from "../../../services/workUnderWay";
import { noteUserAction } from "../../../ui/attention";
import { MUSIC_FOREGROUND_POLL_LIMIT, MUSIC_STATUS_POLL_MS } from "../../ai/shared/controls/statusTimes";
import { createAiResultLibrary } from "../../ai/shared/library/useAiResultLibrary";
import { createCoverData } from "../discovery/coverData";
import type { MusicCoverRequest } from "../form/musicRequest";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import { musicSourcePayload, type MusicSourceAudio } from "../source/musicSource";
import { createSourceSelection } from "../source/sourceSelection";
import { offerRecording } from "../source/testing/phoneRecording";
import { describeSong } from "./describeSong";
import { closeListedOrders } from "./openMusicOrders";
import type { MusicDraftOrder } from "./placeSong";
import { createMusicOrders } from "./useMusicStudioOrders";

/** Uses the sandbox server, where tags in the lyrics choose the outcome (sandbox/ai/outcomeTags.ts). */

const SONG_PRICE = 700;
const COVER_PRICE = 900;

/**
 * The dearest test pays 700 + 900 = 1,600, so this balance never runs short. Where a test expects
 * the message about too little balance, a tag or a replaced reply causes it.
 */
const { account, closeAfterTest, closeAll, paid } = signInBeforeEach({ balance: 10_000 });

/**
 * Joins the separate stores into one studio. The scope comes from the account, so a second studio
 * in the same test finds the orders that the first one left open, but starts with its own state.
 */
function openStudio() {
  const scope = getAccountScope(account);
  const discoveryScope = `${scope}:region:south`;
  const showLibrary = jest.fn();
  const orders = createMusicOrders({ scope, discoveryScope, showLibrary });
  const library = createAiResultLibrary(scope, "music-orders");
  const data = createCoverData({ discoveryScope, library });
  const selection = createSourceSelection(scope);
  closeAfterTest(library.open(), orders.open(), data.open(), selection.open());

  const options = {
    catalog: null,
    disabled: false,
    invalidateQuote: orders.invalidateQuote,
    onChange: jest.fn(),
    onNotice: orders.showNotice,
  };
  // Reads the selected recording at the moment of the call. A draft for a cover must therefore be
  // made after the recording was picked, and an older draft doesn't notice a later choice.
  const draft = (request: MusicCoverRequest): MusicDraftOrder => ({
    request,
    description: describeSong(request, {
      audio: selection.snapshot().audio,
      template: null,
      catalog: null,
    }),
    paymentMethod: "wallet",
    problem: "",
    isOffered: true,
    loadHistory: data.loadHistory,
    source: {
      ...selection,
      ...selection.snapshot(),
      // These two stand after the spreads on purpose: they replace the selection's own functions,
      // which also need the options, by ones that have them filled in.
      clearAudio: () => selection.clearAudio(options),
      adoptUploadedSource: (recording, orderId) => selection.adoptUploadedSource(recording, orderId, options),
    },
  });
  return {
    ...orders,
    library,
    data,
    selection,
    showLibrary,
    draft,
    pickAudio: () => selection.pickAudio(options),
    selectTrack: (order: MusicOrder, track: MusicTrack) => selection.selectOwnedTrack(order, track, options),
  };
}

const song = (title: string): MusicCoverRequest => ({
  operation: "generate",
  model: "V6",
  mode: "vocal",
  title,
  style: "Yemeni folk",
  negativeTags: undefined,
  voiceGender: undefined,
  variety: 0,
  duration: undefined,
  styleWeight: undefined,
  weirdnessConstraint: undefined,
  lyrics: "يا طير يا مسافر",
  audioWeight: undefined,
});

/**
 * The source's fields come first, so the fixed values below win wherever both set the same field.
 */
const cover = (title: string, audio: MusicSourceAudio | null): MusicCoverRequest => ({
  ...musicSourcePayload(audio),
  sourceDurationSeconds: 20,
  model: "V6",
  mode: "instrumental",
  title,
  style: undefined,
  negativeTags: undefined,
  voiceGender: undefined,
  fidelity: "balanced",
  variety: 1,
  duration: undefined,
  audioWeight: undefined,
  styleWeight: undefined,
  weirdnessConstraint: undefined,
  lyrics: undefined,
});

const titles = async ({ data }: ReturnType<typeof openStudio>) => {
  // Loads first, so that the titles are the server's current list and not what the studio last
  // happened to hold.
  await data.loadHistory();
  return data.snapshot().orders?.map(({ title }) => title);
};

test("a confirmed price makes one order, however often the button is pressed", async () => {
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  // Both presses start before either has an answer, which is the case that a check made only after
  // the reply would miss.
  await Promise.all([studio.requestQuote(draft), studio.requestQuote(draft)]);
  expect(studio.snapshot().quote).toMatchObject({ price: SONG_PRICE, currency: "YER" });
  expect(await paid()).toBe(0);

  await Promise.all([studio.createCover(draft), studio.createCover(draft)]);
  const { focusedOrderId, expandedOrder, pendingOrder, ...state } = studio.snapshot();
  expect(state).toMatchObject({ quote: null, creating: false, notice: "" });
  expect(pendingOrder).toMatchObject({ orderId: focusedOrderId, status: "pending" });
  expect(expandedOrder).toBe(focusedOrderId);
  expect(studio.showLibrary).toHaveBeenCalledTimes(1);
  // Two presses, yet one title and 700 paid rather than 1,400: the second press neither ordered
  // nor paid.
  expect(await titles(studio)).toEqual(["يا طير"]);
  expect(await paid()).toBe(SONG_PRICE);
});

test("a late reply doesn't cover what the user has opened meanwhile", async () => {
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  await studio.requestQuote(draft);
  const { createAiMusicCover } = API;
  // Notes a user action just as the request goes out, so the reply finds that the person has moved
  // on. The library then stays closed and a notice takes its place.
  jest.spyOn(API, "createAiMusicCover").mockImplementationOnce((body) => {
    noteUserAction();
    return createAiMusicCover(body);
  });
  await studio.createCover(draft);
  expect(studio.showLibrary).not.toHaveBeenCalled();
  expect(studio.snapshot()).toMatchObject({ quote: null, notice: "جاري التوليد" });
  studio.noteLibraryShown();
  expect(studio.snapshot().notice).toBe("");
});

test("after a lost reply, confirming the same price again finds the order and pays once", async () => {
  const studio = openStudio();
  const draft = studio.draft(song("يا طير #lost"));
  // An order left expanded from before must be folded as soon as a new one is sent, even though
  // the new one's result stays unknown.
  studio.expand("of the last customer");
  await studio.requestQuote(draft);
  await studio.createCover(draft);
  expect(studio.snapshot()).toMatchObject({
    expandedOrder: "",
    notice: expect.stringMatching(/لم تتأكد نتيجة الطلب/),
    quote: { price: SONG_PRICE },
  });
  // The same draft without a new price: the quote outlived the lost reply, and this second request
  // is matched to the first order instead of making another.
  await studio.createCover(draft);
  expect(studio.snapshot()).toMatchObject({ notice: "", quote: null, pendingOrder: { status: "pending" } });
  expect(await titles(studio)).toHaveLength(1);
  expect(await paid()).toBe(SONG_PRICE);
});

/**
 * Breaks the account's next create request in the given way. Set it right before that request,
 * since an earlier one would use it up.
 */
const breakNext = (kind: string, options = {}) =>
  sandboxControl("fault", { path: "/api/music/cover/create", kind, phone: account.phone, ...options });

/**
 * Presses a button in the question about the earlier order and returns the question's text. The
 * order waits for this answer, so a test must start it without awaiting it, answer, and only then
 * await it.
 */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

// The app can't tell these three cases apart, as it sees no usable reply in any of them. It has to
// ask the same question each time, whether or not the server has the order.
test.each([
  ["its reply was lost", "cut"],
  ["only the request's copy was answered", "resend"],
  ["it never reached the server", "drop"],
])("after %s, the next song asks about the last one, however it is written", async (_, kind) => {
  const before = openStudio();
  const draft = before.draft(song("يا طير"));
  await before.requestQuote(draft);
  await breakNext(kind);
  await before.createCover(draft);
  // Neither a different id nor an empty one may close the open order. If one did, the question
  // below would not appear.
  await closeListedOrders(getAccountScope(account), [{ orderId: "another song" }, { orderId: "" }]);

  const studio = openStudio();
  const corrected = studio.draft({ ...song("يا طيور"), style: "oud", lyrics: "يا طيور يا مسافرة" });
  await studio.requestQuote(corrected);
  // This fault replaces only the answer, and the server still carries out the request: in the
  // "drop" case, the order listed below can come from nowhere else.
  await breakNext("reply", { reply: { RC: 2, pending: true } });
  const ordering = studio.createCover(corrected);
  expect(await answer("متابعة السابق")).toMatch(/تأليف أغنية «يا طير» مقابل .*700/);
  await ordering;
  // The reply has no order id that the library could open, so a notice appears. It begins with the
  // earlier song's name, because the form now shows a different one.
  expect(studio.snapshot().notice).toBe("تأليف أغنية «يا طير»:\nجاري التوليد");
  // Only the earlier song exists. Choosing to follow it means that the corrected one was neither
  // ordered nor paid.
  expect(await titles(studio)).toEqual(["يا طير"]);
  expect(await paid()).toBe(SONG_PRICE);
});

test("two customers' songs of the same title are told apart by their lyrics", async () => {
  const studio = openStudio();
  // With equal titles the title alone names neither song, so the question and the notice add words
  // from the lyrics in brackets.
  const first = studio.draft({ ...song("زفة"), lyrics: "مبروك يا خالد" });
  await studio.requestQuote(first);
  await breakNext("cut");
  await studio.createCover(first);

  const second = studio.draft({ ...song("زفة"), lyrics: "يا فرحة سالم" });
  await studio.requestQuote(second);
  await breakNext("reply", { reply: { RC: 2, pending: true } });
  const ordering = studio.createCover(second);
  expect(plain(await answer("متابعة السابق"))).toMatch(/«زفة» \(مبروك يا خالد\) [^]*«زفة» \(يا فرحة سالم\) /);
  await ordering;
  expect(plain(studio.snapshot().notice)).toBe("تأليف أغنية «زفة» (مبروك يا خالد):\nجاري التوليد");
});

test("a resumed song that the server has refunded is over, as only the reply's code says", async () => {
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  await studio.requestQuote(draft);
  await breakNext("drop");
  await studio.createCover(draft);
  // There is no status and no order id here, so the code is the only sign that the order has
  // ended. It must then leave the open orders, or the next song would ask about it.
  const reply = { success: false, code: "MUSIC_CREATE_REJECTED_REFUNDED", error: "أُعيد المبلغ." };
  await breakNext("reply", { reply });
  await studio.createCover(draft);
  expect(studio.snapshot().notice).toContain("أُعيد المبلغ.");
  expect(await readOpenOrders(getAccountScope(account))).toEqual([]);
});

// The second row removes the description from the stored summary, so an order that was stored
// without one must still be recognised and asked about.
test.each([
  ["this version", (order: OpenOrder) => order],
  ["an earlier version", ({ summary: { description: _, ...summary }, ...order }) => ({ ...order, summary })],
])(
  "a song of %s whose reply came after the studio was closed is asked about until the library has shown it",
  async (_, storedBy) => {
    const before = openStudio();
    const draft = before.draft(song("يا طير"));
    await before.requestQuote(draft);
    const { createAiMusicCover } = API;
    jest.spyOn(API, "createAiMusicCover").mockImplementationOnce((body) => {
      // Closes the studio just before the request is sent. The order is still made, but its reply
      // reaches a studio that can no longer show it, so it stays stored as pending.
      closeAll();
      return createAiMusicCover(body);
    });
    await before.createCover(draft);
    const [order] = await readOpenOrders(getAccountScope(account));
    expect(order).toMatchObject({ isPending: true });
    if (order) await keepOpenOrder(getAccountScope(account), storedBy(order));

    const studio = openStudio();
    // The title differs from the first only by vowel marks and an exclamation mark, and the
    // question is still expected.
    const again = studio.draft(song("يا طَيْر!"));
    await studio.requestQuote(again);
    await closeListedOrders(getAccountScope(account), [{ orderId: "another song" }]);
    const ordering = studio.createCover(again);
    // Going back orders nothing and keeps the price, which is why the later press needs no new
    // quote.
    await answer("رجوع");
    await ordering;

    await studio.data.loadHistory();
    // Now the list contains the earlier order, so it is closed and the next press goes through
    // without a question. That makes two songs and 2 × 700 = 1,400 paid.
    await closeListedOrders(getAccountScope(account), studio.data.snapshot().orders ?? []);
    await studio.createCover(again);
    expect(await titles(studio)).toEqual(["يا طَيْر!", "يا طير"]);
    expect(await paid()).toBe(2 * SONG_PRICE);
  },
);

test("once a resumed song was shown, the late reply to its first request doesn't open the order again", async () => {
  const before = openStudio();
  const draft = before.draft(song("يا طير"));
  await before.requestQuote(draft);
  const { createAiMusicCover } = API;
  // A placeholder until the replaced call runs and puts its resolver here. Calling it later lets
  // the held request go on to the server.
  let reply = () => {};
  jest.spyOn(API, "createAiMusicCover").mockImplementationOnce(async (body) => {
    closeAll();
    await new Promise<void>((resolve) => (reply = resolve));
    return createAiMusicCover(body);
  });
  const first = before.createCover(draft);
  // The replaced call closes everything that is open. The second studio may only be opened after
  // that, or it would be closed as well.
  await waitFor(() => expect(API.createAiMusicCover).toHaveBeenCalled());

  const studio = openStudio();
  const again = studio.draft(song("يا طير"));
  await studio.requestQuote(again);
  const ordering = studio.createCover(again);
  await answer("متابعة السابق");
  // Fast timers let the resumed order be followed to its end within the wait below. They are
  // restored before the held request is released.
  const timers = speedUpTimers(20);
  await ordering;
  await new Promise((resolve) => setTimeout(resolve, 2000));
  timers.mockRestore();
  const open = () => readOpenOrders(getAccountScope(account));
  expect(await open()).toEqual([]);
  reply();
  // The first request reaches the server last. It must not store the order as open again, and the
  // total stays at 700.
  await first;
  expect(await open()).toEqual([]);
  expect(await paid()).toBe(SONG_PRICE);
});

test("a cover asks about the last one, also if its recording came from the library", async () => {
  const studio = openStudio();
  const original = studio.draft(song("يا طير"));
  await studio.requestQuote(original);
  await studio.createCover(original);
  const { focusedOrderId: orderId } = studio.snapshot();
  // The sandbox needs two checks to finish an order. After them, the history holds a track that
  // can serve as a source.
  for (let check = 0; check < 2; check += 1) await API.checkAiMusicCover({ orderId });
  await studio.data.loadHistory();
  const [order] = studio.data.snapshot().orders ?? [];
  const [track] = order?.tracks ?? [];
  // Also fails when the history has no order or no track, since the expression is then undefined
  // and not true.
  expect(order && track && studio.selectTrack(order, track)).toBe(true);
  const ofTrack = studio.draft(cover("كوفر", studio.selection.snapshot().audio));
  await studio.requestQuote(ofTrack);
  await breakNext("cut");
  await studio.createCover(ofTrack);

  const { recording, request } = await priceCover(studio, "كوفر");
  // Watches from here on, so it would catch an upload of the phone's recording. None is due,
  // because the resumed order was made from the library's track.
  const upload = jest.spyOn(putFile, "putFile");
  const ordering = studio.createCover(studio.draft(request));
  // Both covers have the same title, so their recordings name them.
  expect(await answer("متابعة السابق")).toMatch(/كوفر أغنية «يا طير» [^]*كوفر أغنية «song» /);
  await ordering;
  expect(upload).not.toHaveBeenCalled();
  // The order was made of the track, so the phone's recording isn't its upload.
  expect(studio.selection.snapshot().audio).toEqual(recording);
  expect(await paid()).toBe(SONG_PRICE + COVER_PRICE);
});

// Two forms of an accepted order: one without an id, which can only be announced by a notice, and
// one with an id, which the library can open without any notice.
test.each([
  { RC: 2, pending: true, message: "الطلب قيد التنفيذ" },
  { status: "processing", orderId: "music-1" },
])("the reply %j says that the song is being made", async (reply) => {
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  await studio.requestQuote(draft);
  await breakNext("reply", { reply });
  await studio.createCover(draft);
  expect(studio.snapshot()).toMatchObject({ quote: null, notice: "orderId" in reply ? "" : "جاري التوليد" });
  // The test never loads the history itself, so the pending order can only appear here because the
  // studio refreshed the list.
  await waitFor(() => expect(studio.data.snapshot().orders).toMatchObject([{ status: "pending" }]));
  expect(await paid()).toBe(SONG_PRICE);
});

test("a price is only valid for its song, and another song doesn't wait for it", async () => {
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  const asking = studio.requestQuote(draft);
  // Withdraws the question while it is still running. The studio is free at once, and the price
  // that arrives afterwards is dropped without a notice.
  studio.invalidateQuote();
  expect(studio.snapshot().quoting).toBe(false);
  await asking;
  expect(studio.snapshot()).toMatchObject({ quote: null, notice: "" });

  await studio.requestQuote(studio.draft(song("#free")));
  expect(studio.snapshot()).toMatchObject({ quote: null, notice: "تعذر اعتماد السعر النهائي." });

  await studio.requestQuote(draft);
  // The studio holds a price for the first song only. Another song can't use it, so the person is
  // told to ask for a price first, and nothing is paid.
  await studio.createCover(studio.draft(song("أغنية أخرى")));
  expect(studio.snapshot().notice).toBe("اعرض السعر قبل تنفيذ الطلب.");
  expect(await paid()).toBe(0);
});

test("an expired price isn't sent, but an order that is open can still be resumed at it", async () => {
  const create = jest.spyOn(API, "createAiMusicCover");
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  await studio.requestQuote(draft);
  // Puts the server's time 20 minutes ahead (1,200,000 ms), by which time the price has run out.
  // The order must stop before any request is sent.
  const serverNow = jest.spyOn(serverClock, "serverNow").mockReturnValue(Date.now() + 1_200_000);
  await studio.createCover(draft);
  expect(create).not.toHaveBeenCalled();
  expect(studio.snapshot()).toMatchObject({
    quote: null,
    notice: "انتهت صلاحية السعر. اعرض السعر مجددًا.",
  });

  serverNow.mockRestore();
  await studio.requestQuote(draft);
  await breakNext("cut");
  await studio.createCover(draft);
  // The same jump as before, but this time an order is open after the cut reply. Resuming it isn't
  // a new purchase, so the expired price doesn't stop it.
  jest.spyOn(serverClock, "serverNow").mockReturnValue(Date.now() + 1_200_000);
  await studio.createCover(draft);
  expect(studio.snapshot()).toMatchObject({ notice: "", pendingOrder: { status: "pending" } });
  expect(await paid()).toBe(SONG_PRICE);
});

test("the phone's clock doesn't decide whether a price has expired", async () => {
  // The argument is worked out while the spy still passes calls through, so the phone's clock
  // stands still exactly one hour ahead of the real time.
  jest.spyOn(Date, "now").mockReturnValue(Date.now() + 3_600_000);
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  await studio.requestQuote(draft);
  await studio.createCover(draft);
  expect(studio.snapshot()).toMatchObject({ notice: "", pendingOrder: { status: "pending" } });
  expect(await paid()).toBe(SONG_PRICE);
});

test("a refused order says why, and a failed one is refunded", async () => {
  const studio = openStudio();
  const refused = studio.draft(song("#refuse"));
  await studio.requestQuote(refused);
  await studio.createCover(refused);
  expect(studio.snapshot()).toMatchObject({ notice: "رصيدك غير كافٍ.", quote: null });

  const failing = studio.draft(song("#fail"));
  await studio.requestQuote(failing);
  await studio.createCover(failing);
  const order = { orderId: studio.snapshot().focusedOrderId, taskId: "" };
  await studio.check(order, studio.data.loadHistory);
  // Listens only from after the first check, so the refund that it hears of must come from the
  // second, which is the one that finds the order failed.
  const onMutation = jest.fn();
  closeAfterTest(subscribeOperationsMutations(onMutation));
  await studio.check(order, studio.data.loadHistory);
  expect(studio.snapshot().notice).toBe("تعذر إنشاء المقطع، وأعيد المبلغ.");
  // The refund updates the log, and the log updates the balance.
  expect(onMutation).toHaveBeenCalledWith(expect.objectContaining({ category: "ai_music" }));
  expect(await paid()).toBe(0);

  // The same words as in the real refusal above, but they don't prove here that nothing was
  // ordered. The message is therefore followed by the warning that the result is unknown.
  const open = { success: false, httpStatus: 403, error: "رصيدك غير كافٍ." };
  jest.spyOn(API, "createAiMusicCover").mockResolvedValueOnce(open);
  await studio.requestQuote(refused);
  await studio.createCover(refused);
  expect(studio.snapshot().notice).toMatch(/^رصيدك غير كافٍ\.\nلم تتأكد نتيجة الطلب/);
});

test("an order is checked until it has ended", async () => {
  const studio = openStudio();
  const draft = studio.draft(song("يا طير"));
  await studio.requestQuote(draft);
  await studio.createCover(draft);
  studio.expand("another song");
  const peek = jest.spyOn(API, "peekAiMusicCover");
  // Replaces the interval, so that the test decides when the next question is asked. The timers
  // that replies and the waits below depend on stay real.
  jest.useFakeTimers({ doNotFake: ["setTimeout", "queueMicrotask", "nextTick"] });
  closeAfterTest(studio.watch([studio.snapshot().focusedOrderId], studio.data.loadHistory));
  // The first status keeps the watching going and the second ends it. Upper case has to count as
  // completed too.
  for (const status of ["processing", "COMPLETED"]) {
    const reply = { success: true, data: { status } };
    await sandboxControl("fault", {
      path: "/api/music/cover/peek",
      kind: "reply",
      phone: account.phone,
      reply,
    });
    jest.advanceTimersByTime(MUSIC_STATUS_POLL_MS);
    expect(await peek.mock.results.at(-1)?.value).toMatchObject({ data: { status } });
    // Lets the reply's handlers run.
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect(peek).toHaveBeenCalledTimes(2);
  jest.useRealTimers();
  expect(studio.snapshot()).toMatchObject({ pendingOrder: null, expandedOrder: "another song" });
  await waitFor(() => expect(studio.data.snapshot().orders).toMatchObject([{ status: "completed" }]));
});

test("a song that is finished after the last check is found when the library is opened again", async () => {
  const studio = openStudio();
  const peek = jest.spyOn(API, "peekAiMusicCover").mockResolvedValue({ success: true, status: "processing" });
  jest.useFakeTimers({ doNotFake: ["setTimeout", "queueMicrotask", "nextTick"] });
  const stopWatching = studio.watch(["song"], studio.data.loadHistory);
  // Because of "<=", this makes one tick more than the limit. The extra tick must not ask, so the
  // number of calls equals the limit exactly.
  for (let check = 0; check <= MUSIC_FOREGROUND_POLL_LIMIT; check += 1) {
    jest.advanceTimersByTime(MUSIC_STATUS_POLL_MS);
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect(peek).toHaveBeenCalledTimes(MUSIC_FOREGROUND_POLL_LIMIT);
  stopWatching();
  closeAfterTest(studio.watch(["song"], studio.data.loadHistory));
  expect(peek).toHaveBeenCalledTimes(MUSIC_FOREGROUND_POLL_LIMIT + 1);
});

test("an order that ended while the studio was closed updates the log", async () => {
  const before = openStudio();
  const draft = before.draft(song("#fail"));
  await before.requestQuote(draft);
  await before.createCover(draft);
  await before.data.loadHistory();
  const { focusedOrderId: orderId } = before.snapshot();
  closeAll();
  // Asks the server directly and not through a studio, so the order ends there without anything on
  // the phone having noticed.
  for (let check = 0; check < 2; check += 1) await API.checkAiMusicCover({ orderId });

  const studio = openStudio();
  await studio.library.reload();
  // Listens only after the reload, so the change that it hears of must come from loading the
  // history.
  const onMutation = jest.fn();
  closeAfterTest(subscribeOperationsMutations(onMutation));
  await studio.data.loadHistory();
  expect(onMutation).toHaveBeenCalledWith(expect.objectContaining({ category: "ai_music" }));
  expect(studio.data.snapshot().orders).toMatchObject([{ orderId, status: "failed" }]);
});

/** Picks a recording and prices a cover of it. */
async function priceCover(studio: ReturnType<typeof openStudio>, title: string) {
  await offerRecording();
  await studio.pickAudio();
  const recording = studio.selection.snapshot().audio;
  // A failed pick stops the test with the studio's own notice as the reason. Past this line, the
  // recording is known to be a file from the phone and not a generated track.
  if (!recording || recording.kind === "generated") throw new Error(studio.snapshot().notice);
  const request = cover(title, recording);
  await studio.requestQuote(studio.draft(request));
  return { recording, request };
}

test("an order isn't paid if the studio is closed during its upload, and the next opening says so once", async () => {
  const studio = openStudio();
  const { request } = await priceCover(studio, "كوفر");
  const { prepareAiMusicCover } = API;
  // Closes the studio when the upload has been announced but its link has not yet been given out.
  // The preparation still goes through, and yet no order may follow it.
  jest.spyOn(API, "prepareAiMusicCover").mockImplementationOnce((body) => {
    expect(studio.snapshot().uploading).toBe(true);
    closeAll();
    return prepareAiMusicCover(body);
  });
  await studio.createCover(studio.draft(request));
  expect(await paid()).toBe(0);

  const next = openStudio();
  // Nothing is called on the new studio: opening it is enough to bring up the message about the
  // order that was never sent.
  await waitFor(() => expect(next.snapshot().notice).toMatch(/لم يُرسل طلبك الأخير ولم يُخصم شيء/));
  const last = openStudio();
  // Gives a wrongly repeated message time to appear before the notice is expected to be empty.
  await last.data.loadHistory();
  expect(last.snapshot().notice).toBe("");
});

test("an upload that goes on after the studio was closed doesn't prevent a sign-out", async () => {
  const studio = openStudio();
  const { request } = await priceCover(studio, "كوفر");
  jest.spyOn(putFile, "putFile").mockImplementationOnce(() => {
    closeAll();
    // This upload never ends, so the order must return by itself once the studio is closed. If it
    // waited for the upload, the test would hang here.
    return new Promise(() => undefined);
  });
  await studio.createCover(studio.draft(request));
  expect(isWorkUnderWay()).toBe(false);
});

test("a song that is changed during its upload isn't paid", async () => {
  const studio = openStudio();
  const { request } = await priceCover(studio, "كوفر");
  const { putFile: send } = putFile;
  jest.spyOn(putFile, "putFile").mockImplementationOnce((...file) => {
    // The upload itself succeeds. What stops the order is that its price was withdrawn while the
    // file was on its way.
    studio.invalidateQuote();
    return send(...file);
  });
  await studio.createCover(studio.draft(request));
  expect(studio.snapshot().notice).toMatch(/^تغيّرت الأغنية أثناء رفع التسجيل/);
  expect(await paid()).toBe(0);
});

test("after an interrupted upload the price stays valid, and one more press uploads again", async () => {
  const studio = openStudio();
  const { request } = await priceCover(studio, "كوفر");
  // Only the upload fails and nothing was ordered, so the price is kept and the second press below
  // needs no new quote.
  jest.spyOn(putFile, "putFile").mockRejectedValueOnce(new Error("Network request failed"));
  await studio.createCover(studio.draft(request));
  expect(studio.snapshot()).toMatchObject({
    quote: { price: COVER_PRICE },
    notice: expect.stringMatching(/تعذر رفع/),
  });
  await studio.createCover(studio.draft(request));
  expect(studio.snapshot()).toMatchObject({ quote: null, pendingOrder: { status: "pending" } });
  expect(await paid()).toBe(COVER_PRICE);
});

test("a recording is uploaded once, even if its order has to be confirmed again", async () => {
  const prepare = jest.spyOn(API, "prepareAiMusicCover");

  const studio = openStudio();
  // The upload succeeds and only the order's reply is lost. Confirming again must reuse the
  // uploaded copy, so the upload is prepared once.
  const { recording, request } = await priceCover(studio, "كوفر #lost");
  await studio.createCover(studio.draft(request));
  expect(studio.snapshot().notice).toMatch(/لم تتأكد/);
  await studio.createCover(studio.draft(request));

  expect(prepare).toHaveBeenCalledTimes(1);
  expect(await paid()).toBe(COVER_PRICE);
  // The next order uses the server's copy.
  const { focusedOrderId } = studio.snapshot();
  // After the order is accepted, the selection points to that order's copy but keeps the file's
  // name and length. The phone's own copy is then no longer needed and is deleted.
  expect(studio.selection.snapshot().audio).toMatchObject({
    kind: "generated",
    originalUpload: true,
    sourceOrderId: focusedOrderId,
    fileName: "song.mp3",
    duration: 20,
  });
  expect((await fileInfo(recording.uri)).exists).toBe(false);
});

test("a recording isn't uploaded again for a new price, even if its upload link has expired", async () => {
  const studio = openStudio();
  const { request } = await priceCover(studio, "كوفر");
  const { putFile: send } = putFile;
  const upload = jest.spyOn(putFile, "putFile").mockImplementationOnce(async (...file) => {
    const sent = await send(...file);
    // Moves the clock 20 minutes on once the file has arrived. The upload link is then too old to
    // be used again, but the file is already on the server.
    moveClock(1_200_000);
    return sent;
  });
  const create = jest.spyOn(API, "createAiMusicCover");
  // The server turns down the price and not the recording. The quote is dropped, while the upload
  // is kept for the next order.
  create.mockResolvedValueOnce({ success: false, error: "انتهت صلاحية السعر. اعرض السعر من جديد." });
  await studio.createCover(studio.draft(request));
  expect(studio.snapshot().quote).toBeNull();

  // A new title needs a new price, but the recording is the same. One upload serves both attempts,
  // and only the second one is paid, with 900.
  const renamed = { ...request, title: "كوفر جديد" };
  await studio.requestQuote(studio.draft(renamed));
  await studio.createCover(studio.draft(renamed));
  expect(upload).toHaveBeenCalledTimes(1);
  expect(await paid()).toBe(COVER_PRICE);
});
