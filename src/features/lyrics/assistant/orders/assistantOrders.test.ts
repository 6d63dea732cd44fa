/*
 * Plays the assistant's paid orders against the sandbox server, from price to applied result, with
 * lost replies, refusals and wrong clocks injected on the way. openStudio builds a library and an
 * assistant for the signed-in account and waits until both have loaded; its order helper then sets
 * the instructions, asks for a price and confirms it. Outcomes are read in three places: the
 * assistant's snapshot, the references and orders kept on the phone, and the amount the account
 * has paid. Studios opened within one test share the account, its storage and the server's orders,
 * so leaving one and opening another plays a restart.
 */
import { fireEvent, screen, waitFor } from "@testing-library/react";
import { rialsText } from "../../../../lib/money";
import { moveClock } from "../../../../lib/testing/clock";
import { asList, asRecord } from "../../../../lib/values";
import { storage } from "../../../../platform/storage";
import { API } from "../../../../services/api";
import type { ReplyEnvelope } from "../../../../services/replies";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxControl, signInToSandbox } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import { isWorkUnderWay } from "../../../../services/workUnderWay";
import { createAiResultLibrary } from "../../../ai/shared/library/useAiResultLibrary";
import type { AssistantStudio } from "./assistantStore";
import { createMusicAssistant } from "./musicAssistant";
import { readOpenLyricsOrders } from "./openLyricsOrder";

/** Orders against the sandbox server. Tags in the instructions choose their outcome (sandbox/ai/outcomeTags.ts). */

const PRICE = 100;
/**
 * Each line holds one misspelling, لاكن and ذالك. The first test expects them back as لكن and ذلك,
 * so a result can be told from the lyrics that were sent.
 */
const LYRICS = "يا ليل لاكن\nذالك الحب طال";

const { account, closeAfterTest, paid } = signInBeforeEach({ balance: 10_000 });

/**
 * Resolves once the offer and the library are loaded, so a test can ask for a price at once. The
 * fields of `form` replace the defaults below. `leave` is returned for tests that end a studio
 * early, and is registered for the cleanup as well.
 */
async function openStudio(form: Partial<AssistantStudio> = {}) {
  const scope = getAccountScope(account);
  const library = createAiResultLibrary(scope, "music-assistant");
  const onApply = jest.fn();
  // The store looks up the held offer with the `discoveryScope` of this first form. A later `type`
  // that changes the scope doesn't repeat that lookup.
  const studio: AssistantStudio = {
    lyrics: LYRICS,
    mode: "vocal",
    preferredVoice: "auto",
    preferredBacking: "auto",
    composition: false,
    paymentMethod: "wallet",
    discoveryScope: `${scope}:region:south`,
    onApply,
    ...form,
  };
  const assistant = createMusicAssistant(library, studio);
  const closeLibrary = library.open();
  const leave = assistant.open();
  closeAfterTest(closeLibrary, leave);
  await waitFor(() => expect(assistant.snapshot().availability).toBe("ready"));
  await waitFor(() => expect(library.snapshot().loading).toBe(false));
  // The sheet is open by default because `isRead` requires it. A test about an unread outcome has
  // to close it before the outcome arrives.
  const closePanel = assistant.openPanel();
  return {
    ...assistant,
    library,
    onApply,
    leave,
    closePanel,
    // Changes are laid over the form the studio was opened with, not over the last typed one, so a
    // second call undoes whatever the first changed and it doesn't mention.
    type: (changes: Partial<AssistantStudio>) => assistant.follow({ ...studio, ...changes }),
    /** Asks for the price and confirms it. */
    async order(instructions = "") {
      // Set on each order, so an order without an argument also clears the tag of the one before
      // it.
      assistant.setUserInstructions(instructions);
      const quote = await assistant.createQuote("lyrics");
      // `createQuote` gives undefined when no price is shown, for example because an unread result
      // opens instead. Throwing the notice makes a test stop here with the reason.
      if (!quote) throw new Error(`No price: ${assistant.snapshot().notice}`);
      await assistant.run(quote);
    },
  };
}

type Studio = Awaited<ReturnType<typeof openStudio>>;

/**
 * Reads the stored orders, which are kept apart from the library's references. A finished order
 * can be gone from the library and still be stored here until its outcome has been read.
 */
const openOrders = () => readOpenLyricsOrders(getAccountScope(account));

/**
 * The fault is limited to this test's account and to the next `times` requests of one action. As
 * the tests below show, an order hit by "drop" is never created, while one hit by "cut" is created
 * and only its reply is lost.
 */
const breakNext = (action: string, kind: string, times = 1) =>
  sandboxControl("fault", { path: `/api/music/assistant/${action}`, kind, phone: account.phone, times });
const breakCreate = (kind: string) => breakNext("create", kind);

test("confirming a price orders better lyrics, which are applied with the picked corrections", async () => {
  const studio = await openStudio();
  // Both calls of a pair start before either has finished, like a double tap. Only one task may
  // run at a time, and the amount paid at the end shows that the pair of confirmations ordered
  // once.
  const [quote] = await Promise.all([studio.createQuote("lyrics"), studio.createQuote("lyrics")]);
  expect(quote).toMatchObject({ price: PRICE });
  if (quote) await Promise.all([studio.run(quote), studio.run(quote)]);
  expect(studio.snapshot()).toMatchObject({
    busy: "",
    notice: "",
    quote: null,
    order: { status: "success" },
  });
  expect(studio.library.snapshot().items).toEqual([]);
  expect(await paid()).toBe(PRICE);

  // The picked correction is worked into the text. The form receives no accepted ids, and
  // suggestions are suppressed, although "manual:0" was passed in.
  expect(studio.apply("", ["manual:0"])).toBe(true);
  expect(studio.onApply).toHaveBeenCalledWith(
    expect.objectContaining({ lyrics: "[Lead Vocal]\nيا ليل لكن\nذلك الحب طال", originalLyrics: LYRICS }),
    { acceptedSuggestionIds: [], suppressSuggestions: true },
  );
  expect(studio.snapshot().reading).toBeNull();
});

test("lyrics with typed headings, and those that were improved before, can be applied", async () => {
  // [Intro] is directly followed by another heading and has no words of its own. It comes back
  // unchanged, while [Chorus] with its line becomes [Chorus - Lead Vocal].
  const lyrics = "[Intro]\n[Chorus]\nيا ليل لاكن\n\n[Verse 1]\nهاذا الحب طال\n[Pre-Chorus]\nيا عين\n[Outro]";
  const studio = await openStudio({ lyrics });
  await studio.order();
  expect(studio.apply()).toBe(true);
  const [improved] = studio.onApply.mock.calls[0];
  expect(improved.lyrics).toMatch(/^\[Intro\]\n\[Chorus - Lead Vocal\]\nيا ليل لكن/);

  // The improved text goes in as the new original and must come out the same, so headings that
  // already name a voice aren't extended a second time.
  studio.type({ lyrics: improved.lyrics });
  await studio.order();
  expect(studio.apply()).toBe(true);
  expect(studio.onApply).toHaveBeenLastCalledWith(
    expect.objectContaining({ lyrics: improved.lyrics }),
    expect.anything(),
  );
});

test("an order is stored before it is sent, and isn't sent if it can't be stored", async () => {
  const studio = await openStudio();
  const create = jest.spyOn(API, "createAiMusicAssistant");
  // Taken before the spy is installed, so the mock can still write the keys it doesn't refuse.
  // Calling `storage.setItem` inside the mock would call the mock itself.
  const { setItem } = storage;
  // With the named prefix, other writes still succeed. A failure of the open orders alone must
  // therefore stop the sending, and no reference may stay behind in the library.
  for (const refusedKeys of ["", "@sarvo_open_orders"]) {
    jest.spyOn(storage, "setItem").mockImplementation(async (key, value) => {
      if (key.startsWith(refusedKeys)) throw new Error("disk full");
      await setItem(key, value);
    });
    await studio.order();
    expect(create).not.toHaveBeenCalled();
    expect(studio.snapshot()).toMatchObject({
      selected: null,
      notice: expect.stringMatching(/احذف من الهاتف/),
    });
    expect(studio.library.snapshot().items).toEqual([]);
  }

  // Storage has to work again for the second half. This also removes the first spy on the create
  // call, so a new one is set up below.
  jest.restoreAllMocks();
  const send = jest.spyOn(API, "createAiMusicAssistant");
  const refusal = { success: false, error: "رصيدك غير كافٍ." };
  // Both replies count as a definite refusal of a first attempt: one says that no reservation was
  // created, the other carries no HTTP status. The reference is removed, and the server's text is
  // shown as it is.
  for (const reply of [{ ...refusal, reservationCreated: false, httpStatus: 403 }, refusal]) {
    send.mockImplementationOnce(async () => {
      // Checked inside the call, at the moment of sending. After the refusal the reference is gone
      // again, so a check after the order couldn't tell whether it had been stored in time.
      expect(studio.library.snapshot().items).toMatchObject([{ status: "processing" }]);
      return reply;
    });
    await studio.order();
    expect(studio.snapshot()).toMatchObject({ order: null, selected: null, notice: refusal.error });
    expect(studio.library.snapshot().items).toEqual([]);
  }
  expect(send).toHaveBeenCalledTimes(2);

  // A 403 that doesn't mention the reservation leaves open whether the order exists. The refusal
  // is shown with a second line saying so, and the reference stays so that the order can be
  // checked.
  send.mockResolvedValueOnce({ ...refusal, httpStatus: 403 });
  await studio.order();
  expect(studio.snapshot().notice).toMatch(/^رصيدك غير كافٍ\.\nتعذّر تأكيد النتيجة/);
  expect(studio.library.snapshot().items).toHaveLength(1);
});

test("after a lost reply and a restart, the order's result is shown and nothing is paid again", async () => {
  const before = await openStudio();
  await before.order("#lost");
  expect(before.snapshot()).toMatchObject({
    notice: expect.stringMatching(/افحص حالة الطلب/),
    order: { status: "processing" },
  });
  before.leave();

  // The new studio starts with an empty form. The order is found through what the phone stored,
  // not through matching lyrics, and its result can be applied because there is no other text to
  // overwrite.
  const studio = await openStudio({ lyrics: "" });
  await studio.check();
  expect(studio.snapshot()).toMatchObject({ order: { status: "success" }, reading: { order: {} } });
  expect(studio.library.snapshot().items).toEqual([]);
  expect(studio.apply()).toBe(true);
  await waitFor(() => expect(studio.snapshot().results).toHaveLength(1));
  expect(await paid()).toBe(PRICE);
});

test("the same lyrics, entered again while their order is open, ask which order is meant", async () => {
  await breakCreate("cut");
  const before = await openStudio();
  await before.order();
  before.leave();

  // Otherwise the list has the result, and no question is needed.
  await breakNext("history", "html", 2);
  const studio = await openStudio();
  // Not awaited yet, because the order stays pending until the question is answered. Awaiting it
  // before the click would block the test.
  const again = studio.order();
  await screen.findByText("طلب سابق لم تتأكد نتيجته");
  fireEvent.click(screen.getByText("متابعة السابق"));
  await again;
  expect(studio.snapshot()).toMatchObject({ order: { status: "success" } });
  // Following the earlier order costs nothing more: the two confirmations together paid 100, not
  // 200.
  expect(await paid()).toBe(PRICE);
});

test("after a lost reply, the result opens once the list has it, even if its original lyrics are written differently", async () => {
  await breakCreate("cut");
  const before = await openStudio();
  await before.order();
  before.leave();
  const { historyAiMusicAssistant } = API;
  // Every listed order gets lyrics that differ from those sent, so comparing the lyrics can't
  // connect the list's result with the order stored on this phone.
  jest.spyOn(API, "historyAiMusicAssistant").mockImplementation(async (body) => {
    const orders = asList(asRecord((await historyAiMusicAssistant(body)).data).orders);
    return {
      success: true,
      data: { orders: orders.map((order) => ({ ...asRecord(order), originalLyrics: "يا ليل" })) },
    };
  });

  const studio = await openStudio();
  // Nothing here asks for a check. Loading the list on opening is enough to show the result and to
  // clear both the reference and the stored order.
  await waitFor(() => expect(studio.snapshot().reading).toMatchObject({ order: { status: "success" } }));
  await waitFor(() => expect(studio.library.snapshot().items).toEqual([]));
  await waitFor(async () => expect(await openOrders()).toEqual([]));
});

test.each([
  ["the sheet is opened", async (studio: Studio) => void studio.openPanel()],
  [
    "it is opened in another studio",
    async (studio: Studio) => {
      // The second studio is a new one, so the first studio's state can't help. The result has to
      // come from the list and is opened by hand.
      studio.leave();
      const later = await openStudio();
      await waitFor(() => expect(later.snapshot().results).toHaveLength(1));
      later.snapshot().results.forEach(later.openResult);
    },
  ],
])("a result that came while the sheet was closed counts as read once %s", async (_, read) => {
  const studio = await openStudio();
  const { createAiMusicAssistant } = API;
  jest.spyOn(API, "createAiMusicAssistant").mockImplementationOnce((body) => {
    // The sheet is closed while the order is on its way. It was open when the price was confirmed,
    // but what counts is whether it is open when the result arrives.
    studio.closePanel();
    return createAiMusicAssistant(body);
  });
  await studio.order();
  expect(studio.snapshot().order).toMatchObject({ status: "success" });
  expect(await openOrders()).toMatchObject([{ summary: { price: rialsText(100, 3) } }]);

  await read(studio);
  await waitFor(async () => expect(await openOrders()).toEqual([]));
});

test("a result that came while the sheet was closed doesn't count as read if the sheet opens for another song", async () => {
  const studio = await openStudio();
  studio.closePanel();
  await studio.order();
  // Opening the sheet shows the form's song, which is now another one. The finished order must
  // stay stored, or its song would get a new price later although its paid result was never seen.
  studio.type({ lyrics: "كلمات أخرى" });
  studio.openPanel();
  studio.leave();

  const later = await openStudio();
  expect(await openOrders()).toHaveLength(1);
  // No price is given, because the unread result opens in its place.
  expect(await later.createQuote("lyrics")).toBeUndefined();
  expect(later.snapshot()).toMatchObject({ reading: { order: { originalLyrics: LYRICS } } });
  expect(await paid()).toBe(PRICE);
});

test.each([
  ["right", 0],
  ["twenty minutes ahead", 1_200_000],
])(
  "an order that never reached the server is only dropped after its deadline if the clock is %s",
  async (_, ahead) => {
    // With the clock 1,200,000 ms (20 minutes) ahead, comparing the phone's own time with a
    // deadline set by the server could make a new order look overdue at the first check.
    moveClock(ahead);
    await breakCreate("drop");
    const studio = await openStudio();
    await studio.order();
    await studio.check();
    // The first check finds no order, but the request might still arrive, so the reference must
    // stay.
    expect(studio.library.snapshot().items).toHaveLength(1);

    // Moves 620,000 ms, which is 10 minutes 20 seconds, on from the clock as it stands, including
    // any lead it already has. The deadline has passed by then, so the next check may drop the
    // order.
    jest.setSystemTime(Date.now() + 620_000);
    await studio.check();
    expect(studio.snapshot()).toMatchObject({ order: null, notice: expect.stringMatching(/لم يُنشأ/) });
    expect(studio.library.snapshot().items).toEqual([]);
    expect(await paid()).toBe(0);
  },
);

test("a phone whose clock is hours ahead doesn't drop an order that the server may still create", async () => {
  // 10,800,000 ms are three hours. Dropping the order now could lead to a second payment if the
  // first request still arrived.
  moveClock(10_800_000);
  await breakCreate("drop");
  const studio = await openStudio();
  await studio.order();
  await studio.check();
  expect(studio.library.snapshot().items).toHaveLength(1);
});

test("if the lyrics change while the order runs, its result is listed and can be applied to an empty form", async () => {
  const studio = await openStudio();
  await studio.order("#slow");
  studio.type({ lyrics: "كلمات أخرى" });
  // An order tagged #slow is still processing after the create reply. In this test it takes three
  // checks to finish.
  await studio.check();
  await studio.check();
  await studio.check();
  expect(studio.snapshot()).toMatchObject({
    reading: null,
    notice: expect.stringMatching(/سجل عمليات المساعد/),
  });
  await waitFor(() => expect(studio.snapshot().results).toHaveLength(1));

  const [result] = studio.snapshot().results;
  if (result) studio.openResult(result);
  // The form holds another song, so the result isn't applied over it and `onApply` isn't reached.
  expect(studio.apply()).toBeUndefined();
  // A single space counts as an empty form.
  studio.type({ lyrics: " " });
  // A reading is tied to the input it was opened with, as `openedResultOf` compares the
  // signatures. After the form has changed, the result must be opened again before it can be
  // applied.
  if (result) studio.openResult(result);
  expect(studio.apply()).toBe(true);
});

test("unread better lyrics are shown again with their song, also after another song and in a new studio", async () => {
  const others = "كلمات أخرى";
  const studio = await openStudio();
  await studio.order("#slow");
  studio.type({ lyrics: others });
  await studio.order("#slow");
  // The trailing space doesn't make it another song, so the first order is found again although
  // the second one was placed later.
  studio.type({ lyrics: `${LYRICS} ` });
  await studio.restoreUnread();
  const { order } = studio.snapshot();
  expect(order).toMatchObject({ status: "processing", originalLyrics: LYRICS, isUnconfirmed: false });
  expect(Math.abs(Date.now() - Number(order?.sentAt))).toBeLessThan(60_000);

  // From here on the outcome arrives unseen. The order leaves the library when it ends, but it
  // stays unread, which is why the next studio can still show it.
  studio.closePanel();
  await studio.check();
  await studio.check();
  studio.leave();
  expect(studio.library.snapshot().items).toMatchObject([{ originalLyrics: others }]);
  const later = await openStudio();
  later.closePanel();
  await later.restoreUnread();
  expect(later.snapshot()).toMatchObject({ order: { status: "success" }, reading: {} });
});

test("a result that came while another song was in the form opens once its own song is back", async () => {
  const studio = await openStudio();
  studio.closePanel();
  await studio.order("#slow");
  studio.type({ lyrics: "كلمات أخرى" });
  for (let check = 0; check < 3; check += 1) await studio.check();
  // The order's status is updated in any case, but its lyrics aren't opened over a form that holds
  // another song.
  expect(studio.snapshot()).toMatchObject({ order: { status: "success" }, reading: null });
  studio.type({ lyrics: LYRICS });
  await studio.restoreUnread();
  expect(studio.snapshot()).toMatchObject({ notice: "", reading: { order: { originalLyrics: LYRICS } } });
});

test("a result opens even if the server writes its status and lyrics differently, and isn't checked again", async () => {
  const studio = await openStudio();
  await studio.order("#slow");
  const { checkAiMusicAssistant } = API;
  // The server's real reply is passed on with its status in capitals and other original lyrics.
  // Neither may keep the finished order from being recognised and opened.
  const check = jest.spyOn(API, "checkAiMusicAssistant").mockImplementation(async (body) => {
    const data = asRecord((await checkAiMusicAssistant(body)).data);
    const status = String(data.status).toUpperCase();
    return { success: true, data: { ...data, status, originalLyrics: "يا ليل لكن" } };
  });
  // Restoring is no check: however often it runs, it sends no request for the order's status. The
  // background checks below do that.
  for (let times = 0; times < 3; times += 1) await studio.restoreUnread();
  expect(check).not.toHaveBeenCalled();
  for (let times = 0; times < 3; times += 1) await studio.checkInBackground();
  expect(studio.snapshot()).toMatchObject({ order: { status: "success" }, reading: {} });
});

test.each([
  { success: false, RC: 2, pending: true, message: "قيد التنفيذ" },
  { success: false, undecided: true, status: "processing", orderId: "7" },
])("after the reply %j the order is followed and never paid again", async (reply) => {
  const studio = await openStudio();
  const { createAiMusicAssistant } = API;
  // The server really creates the order, and only its reply is replaced. Taking `success: false`
  // for a refusal would forget a paid order and let the user pay again.
  jest.spyOn(API, "createAiMusicAssistant").mockImplementationOnce(async (body) => {
    await createAiMusicAssistant(body);
    return reply;
  });
  await studio.order("#slow");
  expect(studio.snapshot()).toMatchObject({ notice: "", order: { status: "processing" } });
  const again = studio.order();
  const resume = await screen.findByText("متابعة السابق");
  // A sign-out or an update of the app would remove the question.
  expect(isWorkUnderWay()).toBe(true);
  fireEvent.click(resume);
  await again;
  expect(isWorkUnderWay()).toBe(false);
  expect(await paid()).toBe(PRICE);
});

// The second column is the `isPending` expected in storage. A reply without a reservation still
// carries the server's data for this order and marks it as pending; a reply about a different
// order id proves nothing about this one.
test.each([
  [{ reservationCreated: false }, true],
  [{ data: { orderId: "ma_another", status: "processing" } }, undefined],
])("a resumed order isn't dropped after the reply %j", async (changes, isPending) => {
  await breakCreate("cut");
  // The list is made to fail as well, or it could settle the lost order before the question about
  // it appears.
  await breakNext("history", "html", 3);
  const studio = await openStudio();
  await studio.order("#slow");
  const { createAiMusicAssistant } = API;
  jest.spyOn(API, "createAiMusicAssistant").mockImplementationOnce(async (body) => ({
    ...(await createAiMusicAssistant(body)),
    ...changes,
  }));
  // The question comes up even for another song, because the lost order is still unconfirmed. The
  // request stored below must remain that of the first song.
  studio.type({ lyrics: "كلمات أخرى" });
  const next = studio.order();
  fireEvent.click(await screen.findByText("متابعة السابق"));
  await next;
  expect(studio.library.snapshot().items).toMatchObject([{ status: "processing" }]);
  const [open] = await openOrders();
  expect(open).toMatchObject({ request: { originalLyrics: LYRICS } });
  expect(open?.isPending).toBe(isPending);
});

test("a check that says nothing about a lost order doesn't make it an accepted one", async () => {
  await breakCreate("drop");
  const studio = await openStudio();
  await studio.order();
  // Resuming sends the order again. The 409 refuses that repeat and the check returns no data, so
  // the order is marked as refused on repeat but not as pending.
  jest.spyOn(API, "createAiMusicAssistant").mockResolvedValueOnce({ success: false, httpStatus: 409 });
  jest.spyOn(API, "checkAiMusicAssistant").mockResolvedValue({ success: true });
  const again = studio.order();
  fireEvent.click(await screen.findByText("متابعة السابق"));
  await again;
  expect(await openOrders()).toMatchObject([{ isRepeatRefused: true }]);
  expect((await openOrders())[0]?.isPending).toBeFalsy();
});

test("while one song's lyrics are being improved, another song with the same beginning is a new order", async () => {
  // Both songs share their whole first line and differ only in the second. A comparison of
  // beginnings would take the second song for a repeat and ask instead of ordering.
  const chorus = "يا ليل يا عين يا ليل يا عين يا ليل يا عين يا ليل";
  const studio = await openStudio({ lyrics: `${chorus}\nهذا العريس` });
  await studio.order("#slow");
  studio.type({ lyrics: `${chorus}\nهذه العروس` });
  await studio.order("#slow");
  expect(await paid()).toBe(2 * PRICE);

  // This is the second song again, whose own order is still open, so now the question is right.
  const again = studio.order("#slow");
  fireEvent.click(await screen.findByText("رجوع"));
  await again;
});

test("the refusal of a resumed order isn't shown as the refusal of the song in the form", async () => {
  await breakCreate("drop");
  const studio = await openStudio();
  await studio.order();
  studio.type({ lyrics: "كلمات أخرى" });
  // The same `reservationCreated: false` that settles a first attempt isn't final for a resumed
  // order, since the earlier attempt may have got through. The notice names the earlier order and
  // says that its result is unconfirmed.
  jest.spyOn(API, "createAiMusicAssistant").mockResolvedValueOnce({
    success: false,
    error: "انتهت صلاحية السعر.",
    reservationCreated: false,
  });
  const next = studio.order();
  fireEvent.click(await screen.findByText("متابعة السابق"));
  await next;
  expect(studio.snapshot().notice).toMatch(/^طلب تحسين سابق: انتهت صلاحية السعر\.\nتعذّر تأكيد النتيجة/);
});

test("a price can be requested during a background check, whose late reply changes nothing", async () => {
  const studio = await openStudio();
  await studio.order("#slow");
  // Holds the function that lets the check's reply through, so the test decides when it arrives.
  // The empty function only stands in until the promise is created.
  let reply: (reply: ReplyEnvelope) => void = () => undefined;
  jest.spyOn(API, "checkAiMusicAssistant").mockReturnValueOnce(new Promise((resolve) => (reply = resolve)));
  const check = studio.checkInBackground();
  studio.type({ lyrics: "كلمات أخرى" });
  // A background check doesn't block this request. Starting the price makes the functions from
  // `captureQuiet` return false, which is how a late reply can be recognised as outdated.
  const quote = await studio.createQuote("lyrics");
  expect(quote).toMatchObject({ price: PRICE });
  reply({ success: false, error: "تعذر الفحص." });
  await check;
  expect(studio.snapshot()).toMatchObject({ quote, notice: "" });
});

test("a refusal while the sheet is closed is shown beside the song, and the next order is a new one", async () => {
  const studio = await openStudio();
  const { createAiMusicAssistant } = API;
  jest.spyOn(API, "createAiMusicAssistant").mockImplementationOnce((body) => {
    // Closed before the refusal arrives, so the outcome is kept as the status "not_created"
    // instead of disappearing with the sheet.
    studio.closePanel();
    return createAiMusicAssistant(body);
  });
  await studio.order("#refuse");
  expect(studio.snapshot()).toMatchObject({ order: { status: "not_created" }, notice: "رصيدك غير كافٍ." });
  // There is no question to answer here: a refused order doesn't count as open.
  await studio.order();
  expect(await paid()).toBe(PRICE);
});

test("a refund or a review is reported, and an order in review can be checked", async () => {
  const studio = await openStudio();
  await studio.order("#fail");
  expect(studio.snapshot()).toMatchObject({
    selected: null,
    lastFailure: { status: "refunded" },
    notice: expect.stringMatching(/أُعيد مبلغ الحجز/),
  });
  expect(await paid()).toBe(0);

  await studio.order("#review");
  expect(studio.snapshot().notice).toMatch(/المبلغ محجوز/);
  expect(studio.library.snapshot().items).toMatchObject([{ status: "review" }]);
  const check = jest.spyOn(API, "checkAiMusicAssistant");
  await studio.check();
  expect(check).toHaveBeenCalledTimes(1);

  const again = studio.order();
  fireEvent.click(await screen.findByText("متابعة السابق"));
  await again;
  // The refunded order costs nothing and the one in review holds 100. Following it adds no
  // payment, so the total stays at one price.
  expect(await paid()).toBe(PRICE);
});

test("an order with an unknown status is kept until it ends, and its result is listed even if the list fails to load", async () => {
  const studio = await openStudio();
  const { checkAiMusicAssistant } = API;
  await studio.order("#slow");
  // The real check still runs and moves the order on; only the status it reports is replaced by
  // one the assistant doesn't know. Such an order must be treated as unfinished.
  jest.spyOn(API, "checkAiMusicAssistant").mockImplementationOnce(async (body) => {
    const { data } = await checkAiMusicAssistant(body);
    return { success: true, data: { ...asRecord(data), status: "queued" } };
  });
  await studio.check();
  expect(studio.library.snapshot().items).toHaveLength(1);

  // Every later load of the list fails, so the result shown below can only come from the checked
  // order itself.
  jest.spyOn(API, "historyAiMusicAssistant").mockResolvedValue({ success: false });
  await studio.check();
  await studio.check();
  await waitFor(() => expect(studio.snapshot().resultsState).toBe("error"));
  expect(studio.snapshot().results).toMatchObject([{ status: "success", originalLyrics: LYRICS }]);
});

test("a reply that arrives while another account is signed in shows nothing, and keeps the order", async () => {
  const studio = await openStudio();
  const { createAiMusicAssistant } = API;
  jest.spyOn(API, "createAiMusicAssistant").mockImplementation(async (body) => {
    const reply = await createAiMusicAssistant(body);
    // The other account signs in after the server has created the order but before the studio gets
    // the reply. The first account's outcome may not appear now, while its reference must survive
    // for its next sign-in.
    await signInToSandbox();
    return reply;
  });
  await studio.order("#slow");
  expect(studio.snapshot()).toMatchObject({ notice: "", reading: null });
  expect(studio.library.snapshot().items).toMatchObject([{ status: "processing" }]);
});

test("lyrics that come after the studio was left are listed when it is opened again", async () => {
  const studio = await openStudio();
  const next = await openStudio();
  const { createAiMusicAssistant } = API;
  jest.spyOn(API, "createAiMusicAssistant").mockImplementation(async (body) => {
    studio.leave();
    // The second studio loads its list before the order reaches the server, so this load rightly
    // finds nothing. Only the next one may list the result.
    await next.loadResults();
    return createAiMusicAssistant(body);
  });
  await studio.order();
  expect(next.snapshot().results).toEqual([]);
  await next.loadResults();
  expect(next.snapshot().results).toHaveLength(1);
});

test.each([0, 1_200_000])(
  "an expired price isn't sent, on a phone whose clock is %i ms ahead",
  async (ahead) => {
    moveClock(ahead);
    const create = jest.spyOn(API, "createAiMusicAssistant");
    const studio = await openStudio();
    const quote = await studio.createQuote("lyrics");
    // 601,000 ms are one second more than ten minutes, and the price has expired by then.
    jest.setSystemTime(Date.now() + 601_000);
    if (quote) await studio.run(quote);
    expect(studio.snapshot()).toMatchObject({
      quote: null,
      order: null,
      notice: expect.stringMatching(/^انتهت/),
    });
    expect(create).not.toHaveBeenCalled();

    // A fresh price is accepted at once, even with the clock 20 minutes ahead. Expiry therefore
    // can't be the phone's plain time compared with the server's, or this price would have expired
    // on arrival.
    await studio.order();
    expect(await paid()).toBe(PRICE);
  },
);

test("a price that comes after the lyrics were changed is dropped", async () => {
  const studio = await openStudio();
  const quoting = studio.createQuote("lyrics");
  // Typed while the request is under way. The price belongs to the old lyrics, and showing it
  // would let the user confirm an order for a text that is no longer in the form.
  studio.type({ lyrics: "كلمات أخرى" });
  expect(await quoting).toBeUndefined();
  expect(studio.snapshot()).toMatchObject({ quote: null, busy: "", selected: "lyrics", notice: "" });
});

test("a result that arrives while another one is read doesn't replace it", async () => {
  const studio = await openStudio();
  await studio.order();
  await waitFor(() => expect(studio.snapshot().results).toHaveLength(1));
  const [first] = studio.snapshot().results;
  // An unread result would open in place of the next price, so it has to be closed before the same
  // lyrics can be ordered again.
  studio.closeResult();
  await studio.order("#slow");
  if (first) studio.openResult(first);
  for (let check = 0; check < 3; check += 1) await studio.check();
  expect(studio.snapshot()).toMatchObject({ order: { status: "success" }, reading: { order: first } });
  await waitFor(() => expect(studio.snapshot().results).toHaveLength(2));
});

test("if an earlier order is refunded, the shown price can still be confirmed", async () => {
  const studio = await openStudio();
  await studio.order("#slow #fail");
  studio.type({ lyrics: "كلمات أخرى" });
  // The price is requested without the order helper here, so the tags of the first order have to
  // be cleared by hand.
  studio.setUserInstructions("");
  const quote = await studio.createQuote("lyrics");
  for (let check = 0; check < 3; check += 1) await studio.check();
  // The refund changes the shown order but leaves the quote alone, as the quote belongs to the
  // other song.
  expect(studio.snapshot()).toMatchObject({ order: { status: "refunded" }, quote });
  if (quote) await studio.run(quote);
  expect(studio.snapshot().order).toMatchObject({ status: "success", originalLyrics: "كلمات أخرى" });
});

/**
 * Calls the API directly, past the library and the stored orders, so this phone knows nothing of
 * the order until the server lists it. The transaction id is fixed, which suits one call per test.
 */
async function orderOnAnotherPhone(userInstructions = ""): Promise<void> {
  const terms = { lyrics: LYRICS, qualityTier: "economy", userInstructions };
  const { quoteId, quoteToken } = asRecord((await API.quoteAiMusicAssistant(terms)).data);
  await API.createAiMusicAssistant({ client_trx_id: "another phone", quoteId, quoteToken });
}

test.each(["#slow", "#review"])(
  "an open order of another phone for the same lyrics is asked about: %s",
  async (way) => {
    await orderOnAnotherPhone(way);
    // A space before the line break and a final line break are added. The lyrics must still match
    // those ordered on the other phone.
    const studio = await openStudio({ lyrics: `${LYRICS.replace("\n", " \n")}\n` });
    await waitFor(() => expect(studio.snapshot().order).not.toBeNull());
    const again = studio.order();
    fireEvent.click(await screen.findByText("متابعة السابق"));
    await again;
    const status = way === "#slow" ? "processing" : "review";
    expect(studio.snapshot()).toMatchObject({ order: { status } });
    // Following the order also puts a reference to it into this phone's library.
    expect(studio.library.snapshot().items).toMatchObject([{ status }]);
    expect(await paid()).toBe(PRICE);
  },
);

test("an order from days ago that the server never created is dropped", async () => {
  const studio = await openStudio();
  const createdAt = "2026-01-01T10:00:00Z";
  const order = { orderId: "ma_old", status: "processing", createdAt, originalLyrics: LYRICS };
  // Written straight into the library, so the server has no order with this id. Because of its
  // age, one check after resuming is enough to drop it, without moving the clock.
  await studio.library.remember({ id: order.orderId, ...order });
  const again = studio.order();
  fireEvent.click(await screen.findByText("متابعة السابق"));
  await again;
  expect(studio.snapshot()).toMatchObject({ order: null, notice: expect.stringMatching(/لم يُنشأ/) });
  expect(studio.library.snapshot().items).toEqual([]);
  await studio.order();
  expect(await paid()).toBe(PRICE);
});

test.each([
  ["applied", (studio: Studio) => studio.apply()],
  ["closed", (studio: Studio) => studio.closeResult()],
])("better lyrics are shown again instead of a new price until they were %s", async (_, finish) => {
  const left = await openStudio();
  await left.order();
  expect(left.snapshot().reading).not.toBeNull();
  // The result was on screen, but leaving isn't finishing: only applying or closing it lets the
  // same lyrics get a new price.
  left.closePanel();
  left.leave();

  const studio = await openStudio();
  expect(await studio.createQuote("lyrics")).toBeUndefined();
  expect(studio.snapshot().notice).toMatch(/دون أن تدفع مرة أخرى/);
  finish(studio);
  expect(await studio.createQuote("lyrics")).toMatchObject({ price: PRICE });
  expect(await paid()).toBe(PRICE);
});

test("a result that another phone paid for opens once instead of a price for the same lyrics", async () => {
  const studio = await openStudio({ lyrics: `${LYRICS} \n` });
  // The list must be loaded before the other phone orders. Otherwise the first load could already
  // contain the result, and the test wouldn't show that a later one is noticed.
  await waitFor(() => expect(studio.snapshot().resultsState).toBe("ready"));
  await orderOnAnotherPhone();

  studio.closePanel();
  studio.openPanel();
  expect(await studio.createQuote("lyrics")).toBeUndefined();
  expect(studio.snapshot()).toMatchObject({
    quote: null,
    reading: { order: { originalLyrics: LYRICS } },
    notice: expect.stringMatching(/دون أن تدفع مرة أخرى/),
  });
  expect(studio.apply()).toBe(true);
  expect(await studio.createQuote("lyrics")).toMatchObject({ price: PRICE });
  studio.leave();

  // That the result was used is remembered beyond the studio, so after a restart the same lyrics
  // get a price at once.
  const restarted = await openStudio();
  expect(await restarted.createQuote("lyrics")).toMatchObject({ price: PRICE });
  expect(await paid()).toBe(PRICE);
});
