/*
 * Drives video orders from the press of the create button to the finished, refused or refunded
 * video. `openStudio` joins a library and an orders object for the signed-in account; its `submit`
 * answers the price question, and `check` asks for the state of the active order. The tests then
 * compare the toast, the active record and the sum that was paid, as an order must not be paid
 * twice or lost. Failures come from prompt tags, sandbox faults or a mocked API call. Opening a
 * second studio for the same account stands for a later visit or another phone.
 */
import { waitFor } from "@testing-library/react";
import { serverTime } from "../../../../lib/dates";
import { moveClock } from "../../../../lib/testing/clock";
import * as mediaDownload from "../../../../files/mediaDownload";
import * as mediaSaveShare from "../../../../files/mediaSaveShare";
import { cacheFolder, writeText } from "../../../../platform/files";
import { storage } from "../../../../platform/storage";
import { pressInAlert } from "../../../../platform/testing/pressInAlert";
import { API } from "../../../../services/api";
import { getOperationsMutationVersion } from "../../../../services/operations/mutations";
import { readOpenOrders } from "../../../../services/openOrders";
import type { ReplyEnvelope } from "../../../../services/replies";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxControl } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import { isWorkUnderWay } from "../../../../services/workUnderWay";
import { aiResults } from "../../shared/library/aiResultRepository";
import { createAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import type { PickedImage } from "../../shared/pickedImage";
import { normalizeCatalogResponse, type AiVideoCatalog } from "../catalog/normalizeCatalogResponse";
import type { VideoToolId } from "../catalog/tools";
import { readRequestState } from "../request/requestState";
import { FIRST_FORMS, type VideoForm } from "../request/videoForms";
import { activeOrderOf, createVideoOrders } from "./useAiVideoActiveOrder";
import { shownVideoState, videoTitle, type AiVideoOrderRecord } from "./videoRecords";
import { getSafeDownloadName } from "./videoTransfers";

/** Orders against the sandbox server. Tags in the prompt choose their outcome (sandbox/ai/outcomeTags.ts). */

const PRICE = 360;

/**
 * The balance covers 27 videos at `PRICE` (27 × 360 = 9,720), so the tests can pay for several
 * orders without running out of money.
 */
const { account, closeAfterTest, closeAll, paid } = signInBeforeEach({ balance: 10_000 });

let catalog: AiVideoCatalog;

// `submit` reads its form against this catalogue, so it has to be loaded before a test presses
// create.
beforeEach(async () => {
  catalog = normalizeCatalogResponse(await API.getAiVideoCatalog());
});

/**
 * Another call makes a new library and a new orders object for the same account. Nothing selected
 * in the earlier studio carries over; what the two share is what was stored and what the server
 * knows. Both are closed after the test, or earlier by `closeAll`.
 */
function openStudio() {
  const scope = getAccountScope(account);
  const library = createAiResultLibrary(scope, "video");
  const orders = createVideoOrders({ scope, library });
  closeAfterTest(library.open(), orders.open());
  const list = (): readonly AiVideoOrderRecord[] => library.snapshot().items;
  // The studio's own rule picks the active order, but on the list as the library holds it: the
  // hook's newest-first sorting isn't applied here.
  const active = () => activeOrderOf(list(), orders.snapshot().selectedId);

  /** One press of a create button, with the answer to the price. */
  async function submit(
    form: Partial<VideoForm>,
    { tool = "text2video" as VideoToolId, agree = true, isStillMeant = (): boolean => true } = {},
  ) {
    // Fields that a test doesn't name keep their first values, and the forms of the other tools
    // stay untouched.
    const forms = { ...FIRST_FORMS, [tool]: { ...FIRST_FORMS[tool], ...form } };
    // The active order is part of the form's state, which is how an order that is still running
    // can block the next press.
    const chosen = { selectedTemplate: null, selectedReference: null, activeOrder: active() };
    const onSent = jest.fn();
    const sent = orders.submitOrder({
      tool,
      state: readRequestState(catalog, forms, chosen),
      isStillMeant,
      onSent,
      onRefused: jest.fn(),
    });
    // An order can end without a price question, for example when the form is refused. The wait
    // below therefore ends on either event. While the order is still running, `null` wins the race
    // at once, so the poll tries again instead of hanging on the promise.
    const isOver = sent.then(() => true);
    await waitFor(async () =>
      expect(orders.snapshot().quoteConsent || (await Promise.race([isOver, null]))).toBeTruthy(),
    );
    // Read before the answer, because `decideQuote` clears the question. It is undefined if no
    // price was asked about.
    const price = orders.snapshot().quoteConsent?.price;
    orders.decideQuote(agree);
    await sent;
    return { price, onSent };
  }
  const check = () => orders.checkActiveOrder(active() ?? { id: "" });
  return { ...orders, list, active, submit, check };
}

/**
 * With "reply" the tests expect the order to be carried out while the phone gets the given reply;
 * with "drop" the request doesn't reach the server. The fault is limited to this account's phone
 * and to the create call, so preparing and checking still work.
 */
const breakCreate = (kind: string, reply?: ReplyEnvelope) =>
  sandboxControl("fault", { path: "/api/video/create", kind, reply, phone: account.phone });

/**
 * Has to run beside `submit` in a `Promise.all`: the order waits for this alert, so awaiting
 * `submit` first would never get to the button.
 */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

/**
 * The file holds the 7 bytes of "picture", which is also the default `fileSize`. Another size
 * changes only what the record says, and that is enough to make it count as a different photo.
 */
async function picture(name: string, fileSize = 7): Promise<PickedImage> {
  await writeText(cacheFolder + name, "picture");
  const size = { width: 4, height: 3, fileSize };
  return { uri: cacheFolder + name, fileName: name, mimeType: "image/jpeg", ...size };
}

test("a confirmed price is paid once, and a check brings the video", async () => {
  const studio = openStudio();
  // Saying no to the price leaves neither a record nor a toast, since the agent knows what they
  // chose.
  expect(await studio.submit({ prompt: "عطر" }, { agree: false })).toMatchObject({ price: PRICE });
  expect(studio.list()).toEqual([]);
  expect(studio.snapshot().toast).toBeNull();

  const { onSent } = await studio.submit({ prompt: "عطر" });
  expect(onSent).toHaveBeenCalled();
  expect(isWorkUnderWay()).toBe(false);
  expect(studio.active()).toMatchObject({ state: "processing", mode: "text2video", title: "عطر" });

  // The first video is still running, so this press ends with a toast before a price is asked. The
  // sum at the end of the test shows that it cost nothing.
  await studio.submit({ prompt: "آخر" });
  expect(studio.snapshot().toast?.message).toMatch(/قيد المتابعة/);
  // The sandbox needs two checks to finish a video: the first still finds it in progress, the
  // second brings the address. The type of the file is known later, once the video was downloaded,
  // hence the wait.
  await studio.check();
  expect(studio.snapshot().toast?.message).toBe("لم تكتمل النتيجة بعد.");
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "completed", videoUrl: expect.stringMatching(/webm$/) });
  await waitFor(() => expect(studio.active()).toMatchObject({ mimeType: "video/webm" }));
  expect(await paid()).toBe(PRICE);
});

test.each<[VideoToolId, Partial<VideoForm>, number]>([
  ["text2video", { inputMode: "single" }, 1],
  ["text2video", { inputMode: "start_end" }, 2],
  ["img2video", {}, 1],
  ["startend", {}, 2],
])("%s %j sends its pictures", async (tool, form, count) => {
  const studio = openStudio();
  // A count of 1 takes a.jpg alone, and 2 takes both as the start and the end picture.
  const images = await Promise.all(["a.jpg", "b.jpg"].slice(0, count).map(picture));
  await studio.submit({ ...form, prompt: "حركة", images }, { tool });
  expect(studio.snapshot().toast).toMatchObject({ type: "success" });
  // The mode stays that of the tool, also when a text order has pictures with it.
  expect(studio.active()).toMatchObject({ state: "processing", mode: tool });
});

test("the video of an earlier customer isn't shown as the result of an order that wasn't sent", async () => {
  const studio = openStudio();
  await studio.submit({ prompt: "عطر" });
  await studio.check();
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "completed" });
  // The record points to a file that was never written, so the order fails while its pictures are
  // being sent, after the price was confirmed.
  const lostPicture = { ...(await picture("lost.jpg")), uri: `${cacheFolder}gone.jpg` };
  await studio.submit({ prompt: "مطعم", images: [lostPicture] }, { tool: "img2video" });
  expect(studio.snapshot().toast).toMatchObject({ type: "error" });
  // Confirming the price has already cleared the earlier video, and the unsent order is removed
  // from the library. So neither of them is left to be shown.
  expect(studio.active()).toBeNull();
  expect(await paid()).toBe(PRICE);
});

test("an order that the server refuses is closed at once and doesn't block the next one", async () => {
  const studio = openStudio();
  const knownOperations = getOperationsMutationVersion();
  // No check is called in this test. The refusal itself starts one, and that closes the order as
  // failed before the next press.
  await studio.submit({ prompt: "عطر #refuse" });
  expect(getOperationsMutationVersion()).toBeGreaterThan(knownOperations);
  expect(studio.snapshot().toast).toEqual({ message: "رصيدك غير كافٍ.", type: "error" });
  expect(studio.active()).toMatchObject({ status: "failed", refusal: "رصيدك غير كافٍ." });
  // A failed order doesn't count as running, so this press isn't blocked, and it is the one that
  // is paid.
  await studio.submit({ prompt: "عطر" });
  expect(studio.snapshot().toast).toMatchObject({ type: "success" });
  expect(await paid()).toBe(PRICE);
});

test("after a lost reply, the order stays open until a check describes it", async () => {
  const studio = openStudio();
  await studio.submit({ prompt: "عطر #lost" });
  expect(studio.snapshot().toast).toMatchObject({
    message: expect.stringMatching(/لم تتأكد/),
    type: "warning",
  });
  // Without a reply the phone can't tell whether the order was carried out, so the record keeps
  // the status it had before sending.
  expect(studio.active()).toMatchObject({ status: "created" });
  // Even the very same order is held back while the first is open, as sending it again could pay
  // twice.
  await studio.submit({ prompt: "عطر #lost" });
  expect(studio.snapshot().toast?.message).toMatch(/قيد المتابعة/);
  const knownOperations = getOperationsMutationVersion();
  // The server did carry out the order, and the check learns this. The new state also raises the
  // operations version, so that lists of operations can notice the change.
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "processing" });
  expect(getOperationsMutationVersion()).toBeGreaterThan(knownOperations);
  expect(await paid()).toBe(PRICE);
});

// The first reply has no id at all and the second has a task id. Both must count as sent, and the
// later checks must still find the right order.
test.each<ReplyEnvelope>([
  { RC: 2, pending: true, message: "قيد التنفيذ" },
  { status: "processing", taskId: "task-7", orderId: "" },
])("an order that is accepted with %j is followed in the library and paid once", async (reply) => {
  const studio = openStudio();
  await breakCreate("reply", reply);
  const { onSent } = await studio.submit({ prompt: "عطر" });
  expect(studio.snapshot().toast).toMatchObject({ type: "success" });
  expect(onSent).toHaveBeenCalled();
  await studio.submit({ prompt: "آخر" });
  expect(studio.snapshot().toast?.message).toMatch(/قيد المتابعة/);
  await studio.check();
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "completed", title: "عطر" });
  expect(await paid()).toBe(PRICE);
});

test.each(["prepareAiVideo", "createAiVideo"] as const)(
  "a refusal of %s is shown if only `message` explains it",
  async (call) => {
    const studio = openStudio();
    const message = "هذا النموذج متوقف مؤقتًا.";
    // With `error` set to null the text has to come from `message`. When it is the create call
    // that is mocked, the request doesn't reach the server, so the check that follows a refusal
    // finds no running video and the reason is shown.
    jest.spyOn(API, call).mockResolvedValueOnce({ success: false, error: null, message });
    await studio.submit({ prompt: "عطر" });
    expect(studio.snapshot().toast).toEqual({ message, type: "error" });
  },
);

test("an order whose request is refused stays open and keeps the reason", async () => {
  const studio = openStudio();
  // With an HTTP status of 403 the order isn't closed, unlike the refusal by tag above. The toast
  // puts the reason first and the advice to check the library on the next line, and the record
  // keeps the reason.
  const refusal = { success: false, httpStatus: 403, error: "رصيدك غير كافٍ." };
  jest.spyOn(API, "createAiVideo").mockResolvedValueOnce(refusal);
  await studio.submit({ prompt: "عطر" });
  expect(studio.snapshot().toast?.message).toMatch(/^رصيدك غير كافٍ\.\nلم تتأكد/);
  expect(studio.active()).toMatchObject({ status: "created", refusal: "رصيدك غير كافٍ." });
});

test("a check marks an order that never reached the server, and the next order can still resume it", async () => {
  await breakCreate("drop");
  const studio = openStudio();
  await studio.submit({ prompt: "عطر" });
  // If the history can't be read, a missing order proves nothing, so the first check leaves the
  // status alone. The second one reads the real history, doesn't find the order and marks it.
  jest.spyOn(API, "getAiVideoHistory").mockResolvedValueOnce({ success: false, orders: [] });
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "created" });
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "failed", wasNeverPlaced: true });
  expect(studio.snapshot().toast?.message).toMatch(/لم يُخصم شيء/);

  // The request may still arrive.
  await Promise.all([studio.submit({ prompt: "مطعم" }), answer("متابعة السابق")]);
  // The earlier order was resumed in place of the new one: the title is still that of the first
  // prompt, and one price was paid.
  expect(studio.active()).toMatchObject({ status: "processing", title: "عطر" });
  expect(await paid()).toBe(PRICE);
});

test("an order that is sent again no longer counts as never placed, also if the app ends meanwhile", async () => {
  await breakCreate("drop");
  const studio = openStudio();
  await studio.submit({ prompt: "عطر" });
  await studio.check();
  expect(studio.list().map((order) => shownVideoState(order))).toEqual(["لم يُنفذ"]);

  // Kept before the spy is set, since the mock has to pass the request on to the real call.
  const { createAiVideo } = API;
  let storedAtTheEnd: readonly AiVideoOrderRecord[] = [];
  jest.spyOn(API, "createAiVideo").mockImplementationOnce(async (body) => {
    await createAiVideo(body);
    // The server has accepted the order here, but the phone hasn't seen a reply. This is what
    // would be left on the phone if the app ended at this moment, so the mark for a never placed
    // order must be gone before the request is sent.
    storedAtTheEnd = studio.list();
    return { success: false, network_error: true };
  });
  await Promise.all([studio.submit({ prompt: "عطر" }), answer("متابعة السابق")]);
  expect(storedAtTheEnd.map((order) => shownVideoState(order, true))).toEqual(["قيد الإرسال"]);

  // Puts that moment back into storage, over whatever the lost reply led to afterwards.
  await aiResults.putMany(getAccountScope(account), "video", storedAtTheEnd);
  moveClock(15 * 60_000);
  const reopened = openStudio();
  await reopened.bringUpToDate(false);
  expect(reopened.active()).toMatchObject({ status: "processing" });
  expect(await paid()).toBe(PRICE);
});

test("an order that is still being sent isn't marked as never placed", async () => {
  const studio = openStudio();
  const create = API.createAiVideo;
  jest.spyOn(API, "createAiVideo").mockImplementationOnce(async (body) => {
    // This check runs before the request is passed on, so the server can't know the order yet. The
    // absence must not be taken as proof that it was never placed.
    await studio.check();
    expect(studio.active()).toMatchObject({ status: "created" });
    return create(body);
  });
  await studio.submit({ prompt: "عطر" });
  expect(studio.active()).toMatchObject({ status: "processing" });
});

test("after a lost reply, the next order can resume the lost one, however it is written", async () => {
  const studio = openStudio();
  await studio.submit({ prompt: "قديم" });
  await studio.check();
  await studio.check();
  const ready = studio.active();
  await studio.submit({ prompt: "عطر #lost" });
  // Makes the finished video the active one again. With the lost order active, the next press
  // would be blocked instead of leading to the question.
  if (ready) studio.selectOrder(ready);

  // The prompt is a different word from the lost one, and the question still comes, because the
  // lost order is unresolved.
  await Promise.all([studio.submit({ prompt: "عطور #lost" }), answer("متابعة السابق")]);
  expect(studio.active()).toMatchObject({ status: "processing" });
  // 720 in total: the old video and the lost one. The press that resumed the lost order added
  // nothing.
  expect(await paid()).toBe(2 * PRICE);
});

// The number is how many silent checks run before the second press. With 0 the video is still in
// progress; with 2 it has ended, so following it reports the finished video or the refund.
test.each([
  ["is still being made", "عطر", 0, { status: "processing", notice: /لم تكتمل النتيجة/, price: PRICE }],
  ["was finished meanwhile", "عطر #lost", 2, { status: "completed", notice: /الفيديو جاهز/, price: PRICE }],
  ["was refunded meanwhile", "عطر #lost #fail", 2, { status: "refunded", notice: /أُعيد المبلغ/, price: 0 }],
])("a video that %s is not paid again without a question", async (_, prompt, silentChecks, expected) => {
  const studio = openStudio();
  await studio.submit({ prompt });
  for (let count = 0; count < silentChecks; count += 1) await studio.bringUpToDate(false);
  // Takes the order out of the studio, so that the repeated press isn't blocked and gets as far as
  // the question.
  studio.clearActiveOrder();

  await Promise.all([studio.submit({ prompt }), answer("متابعة السابق")]);
  expect(studio.active()).toMatchObject({ status: expected.status });
  expect(studio.snapshot().toast?.message).toMatch(expected.notice);
  expect(await paid()).toBe(expected.price);
});

test("while one photo is being animated, the next customer's photo isn't taken for it", async () => {
  const studio = openStudio();
  const animate = (prompt: string, photo: PickedImage) =>
    studio.submit({ prompt, images: [photo] }, { tool: "img2video" });
  // The price is taken from the question, as `PRICE` belongs to the text orders.
  const { price = 0 } = await animate("حرّك الصورة", await picture("first.jpg"));
  studio.clearActiveOrder();
  // The prompt is the same and the size is 8 instead of 7. No alert is answered here, so a
  // question would leave the order waiting and fail the test.
  await animate("حرّك الصورة", await picture("next.jpg", 8));
  expect(await paid()).toBe(2 * price);
  // Only the time tells them apart in the library.
  expect(studio.list().map(videoTitle)).toEqual(Array(2).fill(expect.stringMatching(/^حرّك الصورة .*\d:\d/)));

  studio.clearActiveOrder();
  // The spelling, the full stop and the file name differ from the first order, but the size is 7
  // again. It counts as the same order, so the question comes and following the earlier one costs
  // nothing.
  await Promise.all([animate("حرك الصوره.", await picture("again.jpg")), answer("متابعة السابق")]);
  expect(await paid()).toBe(2 * price);

  // An earlier version of the app has stored only the name.
  const scope = getAccountScope(account);
  // Without a stored description the photos can't be compared. A photo of size 9 with a similar
  // prompt therefore has to lead to the question, and going back pays nothing.
  await aiResults.putMany(
    scope,
    "video",
    studio.list().map((order) => ({ ...order, ordered: null })),
  );
  studio.clearActiveOrder();
  await Promise.all([animate("حرك الصورة", await picture("other.jpg", 9)), answer("رجوع")]);
  expect(await paid()).toBe(2 * price);
});

test("once the library has shown a lost order's video, the next order doesn't ask about it", async () => {
  const studio = openStudio();
  await studio.submit({ prompt: "عطر #lost" });
  // Two silent checks finish the lost video, but the agent hasn't seen it yet, so the next order
  // still asks about it.
  for (let count = 0; count < 2; count += 1) await studio.bringUpToDate(false);
  studio.clearActiveOrder();
  await Promise.all([studio.submit({ prompt: "مطعم" }), answer("عملية جديدة")]);
  // Showing the library counts as seeing the video. The open order is removed in the background,
  // so the test waits for the list to become empty.
  studio.setLibraryShown(true);
  await waitFor(async () => expect(await readOpenOrders(getAccountScope(account))).toEqual([]));
  expect(await paid()).toBe(2 * PRICE);
});

test("once the agent has closed a lost order's video, the next order doesn't ask about it", async () => {
  const studio = openStudio();
  await studio.submit({ prompt: "عطر #lost" });
  for (let count = 0; count < 2; count += 1) await studio.bringUpToDate(false);
  // Closing the finished video settles it as well, without the library being shown. The open
  // orders are already empty when the call ends.
  await studio.closeActiveOrder(studio.active() ?? { id: "" });
  expect(studio.active()).toBeNull();
  expect(await readOpenOrders(getAccountScope(account))).toEqual([]);
});

test("once the form has changed, the next order doesn't wait for the price of the last one", async () => {
  const studio = openStudio();
  // The price takes 300 ms, which leaves time to stop waiting while the request is on its way.
  await sandboxControl("fault", {
    path: "/api/video/prepare",
    kind: "delay",
    phone: account.phone,
    delayMs: 300,
  });
  const ask = jest.spyOn(API, "prepareAiVideo");
  const submitted = studio.submit({ prompt: "عطر" });
  await waitFor(() => expect(ask).toHaveBeenCalled());
  // Ends the wait for the price, so the submission finishes without a question and the helper
  // returns no price.
  studio.stopWaiting();
  expect((await submitted).price).toBeUndefined();
  // Lets the late price arrive before the last comparison, which shows that it doesn't open a
  // question after all.
  await ask.mock.results[0]?.value;
  expect(studio.snapshot()).toMatchObject({ submitting: false, quoteConsent: null });
});

test("if a refused request is the copy of one that was carried out, its video is followed", async () => {
  const studio = openStudio();
  // The phone reads a refusal although the order was carried out. The check after a refusal finds
  // a running video, so the order is reported as sent and the reason isn't shown.
  await breakCreate("reply", { success: false, error: "انتهت صلاحية السعر." });
  const { onSent } = await studio.submit({ prompt: "عطر" });
  expect(onSent).toHaveBeenCalled();
  expect(studio.snapshot().toast).toMatchObject({ type: "success" });
});

test("an order that fails after its payment is shown as refunded, and the balance is refreshed", async () => {
  const studio = openStudio();
  await studio.submit({ prompt: "عطر #fail" });
  await studio.check();
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "refunded" });
  expect(studio.snapshot().toast).toMatchObject({ type: "warning" });
  // The price was paid when the order was accepted, and the refund brings the sum back from 360 to
  // 0.
  expect(await paid()).toBe(0);
});

test("an order isn't placed if the form changes before the price arrives or while it is being confirmed", async () => {
  const studio = openStudio();
  // The form has already changed when the price arrives, so the question is skipped and no price
  // is returned.
  const changedBefore = await studio.submit({ prompt: "عطر" }, { isStillMeant: () => false });
  expect(changedBefore.price).toBeUndefined();
  // Answers yes once, before the question, and no from then on. The agent's consent therefore
  // comes too late, and the second look at the form stops the order.
  const isStillMeant = jest.fn(() => false).mockReturnValueOnce(true);
  expect(await studio.submit({ prompt: "عطر" }, { isStillMeant })).toMatchObject({ price: PRICE });
  expect(studio.snapshot().toast?.message).toMatch(/تغيّر الطلب/);
  expect(await paid()).toBe(0);
});

test("a paid order isn't shown as failed because the phone couldn't store it", async () => {
  const studio = openStudio();
  const create = API.createAiVideo;
  jest.spyOn(API, "createAiVideo").mockImplementationOnce(async (body) => {
    const reply = await create(body);
    // Storage starts to fail after the server has taken the money and before the phone handles the
    // reply. The record from before the payment is what remains, hence the status "created" below.
    jest.spyOn(storage, "setItem").mockRejectedValue(new Error("QuotaExceededError"));
    return reply;
  });
  await studio.submit({ prompt: "عطر" });
  expect(studio.snapshot().toast).toMatchObject({ type: "success" });
  expect(studio.active()).toMatchObject({ status: "created" });
  // Storage works again from here on, so the check can store the state that the reply couldn't.
  jest.restoreAllMocks();
  await studio.check();
  expect(studio.active()).toMatchObject({ status: "processing" });
});

test("a price of 0 can't be confirmed", async () => {
  const create = jest.spyOn(API, "createAiVideo");
  const studio = openStudio();
  // The helper answers the question with yes, and still no create request may go out.
  expect(await studio.submit({ prompt: "عطر #free" })).toMatchObject({ price: 0 });
  expect(create).not.toHaveBeenCalled();
});

test("a reply that arrives after the studio was closed is stored for the next check", async () => {
  const studio = openStudio();
  const check = jest.spyOn(API, "checkAiVideo");
  const create = jest.spyOn(API, "createAiVideo");
  create.mockImplementationOnce(async (body) => {
    // Closes the studio while the request is in flight. The mock was set for one call, so calling
    // the API again reaches the real function.
    closeAll();
    return API.createAiVideo(body);
  });
  await studio.submit({ prompt: "عطر" });
  const next = openStudio();
  await waitFor(() => expect(next.active()).toBeTruthy());
  await next.check();
  // The task id is known from the reply alone. Its presence in the first check shows that the
  // reply was stored although the studio had closed.
  expect(check.mock.calls[0]).toMatchObject([{ taskId: expect.stringMatching(/^task-/) }]);
});

test("the restored history has the newest order first", async () => {
  const studio = openStudio();
  // Each video is finished before the next is ordered, since a running one would block the press.
  for (const prompt of ["أول", "ثانٍ"]) {
    await studio.submit({ prompt });
    await studio.check();
    await studio.check();
  }
  // A copy that arrives later would add its order again.
  await waitFor(() => expect(studio.list().every(({ localUri }) => localUri)).toBe(true));
  // Empties the phone's list, so that what follows comes from the server's history.
  await Promise.all(studio.list().map(({ id }) => aiResults.remove(getAccountScope(account), "video", id)));
  await studio.restoreHistory();
  const [newest, oldest] = studio.list();
  expect(serverTime(newest?.createdAt)).toBeGreaterThan(serverTime(oldest?.createdAt));
  expect(newest?.title).toMatch(/^فيديو .*\d/);
  // The finished downloads write to the records once more, and that must not change their order in
  // the list.
  await waitFor(() => expect(studio.list().every(({ localUri }) => localUri)).toBe(true));
  expect(studio.list().map(({ id }) => id)).toEqual([newest?.id, oldest?.id]);
});

test("videos of another phone are listed, and each is downloaded once, when it is opened", async () => {
  const elsewhere = openStudio();
  await elsewhere.submit({ prompt: "عطر" });
  await elsewhere.check();
  await elsewhere.check();
  // The download has to end before the record is removed, or it could write the record back.
  await waitFor(() => expect(elsewhere.active()).toMatchObject({ mimeType: "video/webm" }));
  closeAll();
  // Removing the record makes this phone look like one that never had the order, while the server
  // still knows it.
  await aiResults.remove(getAccountScope(account), "video", elsewhere.list()[0]?.id ?? "");

  const download = jest.spyOn(mediaDownload, "downloadMediaFile");
  const studio = openStudio();
  await studio.bringUpToDate(true);
  expect(studio.list()).toMatchObject([{ status: "completed", title: expect.stringMatching(/^فيديو .*\d/) }]);
  // A video ordered elsewhere doesn't become active by itself, because without a selection the
  // studio takes an order of this phone. Listing it doesn't download it either.
  expect(studio.active()).toBeNull();
  expect(download).not.toHaveBeenCalled();

  const [video = { id: "" }] = studio.list();
  studio.selectOrder(video);
  const save = jest.spyOn(mediaSaveShare, "saveMediaToPhone");
  // Selecting the video and saving it both need the file, and together they may download it once.
  await studio.saveActiveVideoToPhone(video);
  expect(save).toHaveBeenCalledTimes(1);
  await waitFor(() => expect(studio.active()).toMatchObject({ mimeType: "video/webm" }));
  expect(download).toHaveBeenCalledTimes(1);

  // If the user leaves before the video has arrived, no dialog opens.
  const saving = studio.saveActiveVideoToPhone(video);
  // The studio closes while the second save is still under way, so the number of saves stays at 1.
  closeAll();
  await saving;
  expect(save).toHaveBeenCalledTimes(1);
});

test("a video of another phone that is finished while its card is open is downloaded, too", async () => {
  const elsewhere = openStudio();
  await elsewhere.submit({ prompt: "عطر" });
  closeAll();
  // The order is still running at this point, unlike in the test above, so there is no file yet
  // when its card is opened.
  await aiResults.remove(getAccountScope(account), "video", elsewhere.list()[0]?.id ?? "");

  const studio = openStudio();
  await studio.bringUpToDate(true);
  const [video = { id: "" }] = studio.list();
  studio.selectOrder(video);
  expect(studio.active()).toMatchObject({ state: "processing" });
  await studio.check();
  await waitFor(() => expect(studio.active()).toMatchObject({ mimeType: "video/webm" }));
});

test("opening the library checks the orders that were running when the studio was closed", async () => {
  await openStudio().submit({ prompt: "عطر" });
  const studio = openStudio();
  // Each opening of the library checks once: the first finds the video in progress, the second
  // finds it finished. Neither shows a toast, as the agent didn't ask for a check.
  for (const state of ["processing", "completed"]) {
    await studio.bringUpToDate(true);
    expect(studio.active()).toMatchObject({ state });
  }
  expect(studio.snapshot().toast).toBeNull();
});

test("a running order that the server no longer knows isn't marked as failed", async () => {
  const studio = openStudio();
  await studio.submit({ prompt: "عطر" });
  await studio.check();
  // Both the check and the history deny the order. One that the server has already confirmed as
  // running keeps its state, unlike an unconfirmed order, which is marked as never placed.
  jest.spyOn(API, "checkAiVideo").mockResolvedValue({ success: false, error: "لا يوجد طلب بهذا الرقم." });
  jest.spyOn(API, "getAiVideoHistory").mockResolvedValue({ success: true, orders: [] });
  await studio.check();
  expect(studio.active()).toMatchObject({ state: "processing" });
});

test("a saved video's name has only characters that every phone accepts", () => {
  // The colon, the slash and the accented letter are dropped, while the underscore, the digit and
  // the hyphen stay: "a:/é_1-b" becomes "a_1-b".
  expect(getSafeDownloadName("a:/é_1-b", "webm")).toBe("sarvo-ai-video-a_1-b.webm");
});
