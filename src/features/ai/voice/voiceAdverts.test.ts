/*
 * Each studio here runs the real ordering code against the sandbox: a test types a script, presses
 * the dialogs' buttons by their Arabic text, then compares the studio's snapshot, the library and
 * the sum paid. Studios opened in one test share the account, so orders left open by one are met
 * by the next, as after a restart. Spies on `API` hold, delay or replace replies to force a
 * certain order of events. The list of buttons is part of the check: a question nobody answers
 * leaves `generate()` pending, and a button that never appears makes the search for it fail.
 */
import { fireEvent, screen, waitFor } from "@testing-library/react";
import * as files from "../../../platform/files";
import * as base64 from "../../../lib/base64";
import { moveClock, speedUpTimers } from "../../../lib/testing/clock";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import { API } from "../../../services/api";
import { getOperationsMutationVersion } from "../../../services/operations/mutations";
import type { ReplyEnvelope } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl } from "../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../services/testing/signInBeforeEach";
import * as resultFiles from "../shared/library/aiResultFiles";
import { createAiResultLibrary } from "../shared/library/useAiResultLibrary";
import { createVoiceAdverts, namedNotices } from "./voiceAdverts";

/** Adverts against the sandbox server. Tags in the script choose their outcome (sandbox/ai/outcomeTags.ts). */

const PRICE = 200;

/**
 * At 200 an advert, this balance pays for 50. A message here about too little balance therefore
 * comes from a script tag or a stubbed reply, not from an empty account.
 */
const { account, closeAfterTest, closeAll, paid } = signInBeforeEach({ balance: 10_000 });

/**
 * Builds a new library and a new studio for the same account on each call. What a second studio
 * knows about an earlier order must come from what was stored or from the server, so a second call
 * stands for a restarted app or a redrawn screen.
 */
function openStudio() {
  const scope = getAccountScope(account);
  const library = createAiResultLibrary(scope, "voice");
  const studio = createVoiceAdverts({ scope, library });
  closeAfterTest(library.open(), studio.open());
  // Leaves the generation running while it presses the buttons in the given order, because
  // `generate()` waits for those answers. Awaiting it first would block for good. Without buttons,
  // the generation has to end before it asks anything.
  const order = async (script: string, ...buttons: string[]) => {
    studio.setText(script);
    const generation = studio.generate();
    // The text has to match in full, so "متابعة السابق" doesn't find the numbered "متابعة السابق
    // 2" that appears when several orders are open.
    for (const button of buttons) fireEvent.click(await screen.findByText(button));
    await generation;
  };
  // The library is the very object the studio was given, so a spy on `studio.library` also affects
  // the studio's orders.
  return { ...studio, library, order };
}

/** As the agent reads it. */
const shownNotice = (state: ReturnType<ReturnType<typeof openStudio>["snapshot"]>): string =>
  namedNotices(state)
    .map(({ orderName, text }) => [orderName, text].filter(Boolean).join(":\n"))
    .join("\n");

test("a confirmed advert is paid once and kept on the phone", async () => {
  const studio = openStudio();
  await studio.order("  عروض جديدة  ", "إلغاء");
  expect([await paid(), studio.library.snapshot().items]).toEqual([0, []]);

  // The spaces around the script aren't counted: "عروض جديدة" has 4 + 1 + 5 = 10 characters, which
  // is the `chars` expected below.
  await studio.order("  عروض جديدة  ", "إنشاء");
  const { fresh, notices, loading } = studio.snapshot();
  expect({ fresh, notices, loading }).toMatchObject({
    fresh: { chars: 10, price: PRICE },
    notices: [],
    loading: false,
  });
  expect((await files.fileInfo(fresh?.localUri ?? "")).size).toBeGreaterThan(1000);
  expect(studio.library.snapshot().items).toMatchObject([{ id: fresh?.id, pending: false }]);
  expect(await paid()).toBe(PRICE);
});

test("an advert whose reply was lost arrives when it is ordered again, however it is written, and is paid once", async () => {
  const studio = openStudio();
  const knownOperations = getOperationsMutationVersion();
  await studio.order("عروض #lost", "إنشاء");
  // The notice refers to the operations log, so the log loads again.
  expect(getOperationsMutationVersion()).toBeGreaterThan(knownOperations);
  expect(studio.snapshot()).toMatchObject({
    fresh: null,
    notices: [{ text: expect.stringMatching(/راجع سجل العمليات/) }],
  });
  // If the phone can't read the audio or its storage is full meanwhile, the next try must not be a new order.
  jest.spyOn(base64, "bytesToBase64").mockReturnValueOnce("");
  // The price is confirmed first, and the question about the earlier order follows. The empty
  // base64 result spoils this attempt, and the rejected `remember` spoils the next. Both must
  // leave the order open, or the button to resume it would be missing afterwards.
  await studio.order("عروض #lost", "إنشاء", "متابعة السابق");
  jest.spyOn(studio.library, "remember").mockRejectedValueOnce(new Error("ENOSPC"));
  await studio.order("عروض #lost", "إنشاء", "متابعة السابق");
  // The added full stop still counts as the same advert. The record keeps the words that were
  // ordered, so the text expected below has no full stop.
  await studio.order("عروض #lost.", "إنشاء", "متابعة السابق");
  expect(studio.snapshot()).toMatchObject({
    fresh: { pending: false, words: { text: "عروض #lost" } },
    notices: [],
  });
  // Four presses of the create button, one payment: 200, not 800.
  expect(await paid()).toBe(PRICE);
});

// Four shapes of a reply that accepts the order without delivering audio. Each must lead to the
// "accepted" notice and leave the order open for resuming, rather than count as a success or a
// refusal.
test.each<ReplyEnvelope>([
  { success: true, orderId: "voice-7" },
  { success: true, pending: true, orderId: "voice-7", operationRef: "5000000001" },
  { RC: 2, pending: true, message: "جارٍ التجهيز" },
  { status: "processing", orderId: "voice-7" },
])("an advert that is accepted with %j arrives when it is ordered again, and is paid once", async (reply) => {
  const studio = openStudio();
  await sandboxControl("fault", { path: "/api/voice/generate", kind: "reply", reply, phone: account.phone });
  await studio.order("عروض جديدة", "إنشاء");
  expect(studio.snapshot()).toMatchObject({
    fresh: null,
    notices: [{ text: expect.stringMatching(/يجهز الإعلان/), isAccepted: true }],
  });
  await studio.order("عروض جديدة.", "إنشاء", "متابعة السابق");
  expect(studio.snapshot()).toMatchObject({ fresh: { pending: false }, notices: [] });
  expect(await paid()).toBe(PRICE);
});

test("the notice about a lost order names it, as the next customer's script may be in the form", async () => {
  const studio = openStudio();
  await studio.order("عروض #lost", "إنشاء");
  // The name stands on its own line before the text, as `shownNotice` joins them with ":\n".
  expect(shownNotice(studio.snapshot())).toMatch(/^إعلان صوتي «عروض #lost»:\nتعذر تأكيد النتيجة/);

  const greeting = "بمناسبة عيد الفطر المبارك نهنئكم بتخفيضات كبيرة لدى";
  await studio.order(`${greeting} مطاعم الحمراء #lost`, "إنشاء", "عملية جديدة");
  // Names are worked out at each reading from the notices and the script now in the form. Typing a
  // script with the same greeting is therefore enough to change the name of a notice already
  // shown: it keeps the start and adds the end that differs.
  studio.setText(`${greeting} بقالة السعادة`);
  expect(shownNotice(studio.snapshot())).toContain("«بمناسبة عيد الفطر …مطاعم الحمراء #lost»:");
});

test("while an order is running or open, no other advert is shown below it, and a refused request says why", async () => {
  const studio = openStudio();
  await studio.order("عروض الزبون الأول", "إنشاء");
  const { selectedId, fresh } = studio.snapshot();
  expect(selectedId).toBe(fresh?.id);
  await studio.order("عروض #lost", "إنشاء");
  expect(studio.snapshot().selectedId).toBeNull();

  const refusal = { success: false as const, httpStatus: 403, error: "رصيدك غير كافٍ." };
  // Selects the first advert again, so that the check inside the stub proves that sending an order
  // clears the selection.
  studio.select(fresh!.id);
  jest.spyOn(API, "generateAiVoiceAd").mockImplementationOnce(async () => {
    expect(studio.snapshot().selectedId).toBeNull();
    return refusal;
  });
  await studio.order("عروض أخرى", "إنشاء", "عملية جديدة");
  // The refusal doesn't settle this order. Its words come first and the unconfirmed text follows
  // in the same notice, which the reopened studio builds again from the stored refusal.
  expect(shownNotice(studio.snapshot())).toMatch(/رصيدك غير كافٍ\.\nتعذر تأكيد النتيجة/);

  const reopened = openStudio();
  await waitFor(() =>
    expect(shownNotice(reopened.snapshot())).toMatch(/رصيدك غير كافٍ\.\nتعذر تأكيد النتيجة/),
  );
  // Null means that no advert is shown. The initial empty value would show the newest one below
  // the notice.
  expect(reopened.snapshot().selectedId).toBeNull();
});

test.each([
  ["right", 0],
  ["a day behind", -86_400_000],
])(
  "if the app was closed during an order, its script is in the form again (clock: %s)",
  async (_, aheadMs) => {
    // -86,400,000 ms is one day. The age of an unfinished order is taken from `serverTime` and
    // `correctedNow`, so a wrong phone clock must not keep the script from coming back.
    moveClock(aheadMs);
    await openStudio().order("عروض #lost", "إنشاء");
    const reopened = openStudio();
    await waitFor(() => expect(reopened.snapshot().script).toBe("عروض #lost"));
    await reopened.order(reopened.snapshot().script, "إنشاء", "متابعة السابق");
    expect(await paid()).toBe(PRICE);

    const later = openStudio();
    await later.library.reload();
    // `open()` starts the restoring without waiting for it. That nothing appears can only be
    // checked after giving it time; `waitFor` would pass at once on the still empty form.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(later.snapshot()).toMatchObject({ script: "", notices: [] });
  },
);

test("the script of an old order isn't restored; typed again, it still isn't paid twice", async () => {
  await openStudio().order("عروض #lost", "إنشاء");
  // The inner `Date.now()` still returns the real time, as the new spy calls through until its
  // value is set. The clock then stands still four days ahead, beyond the age at which a script is
  // restored.
  const now = jest.spyOn(Date, "now").mockReturnValue(Date.now() + 4 * 86_400_000);
  const later = openStudio();
  await later.library.reload();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(later.snapshot()).toMatchObject({ script: "", notices: [] });
  now.mockRestore();
  // Two spaces and a line break instead of one space still match the old order. Its age stops the
  // restoring, not the protection against a second payment.
  await later.order("عروض  \n#lost", "إنشاء", "متابعة السابق");
  expect(await paid()).toBe(PRICE);
});

test("each of two lost orders can be resumed, in the voice that was ordered", async () => {
  const studio = openStudio();
  await studio.order("عروض #lost", "إنشاء");
  // The same words in another voice are another advert, so this becomes a second open order with
  // its own payment.
  studio.setVoiceCode("female_bright_01");
  await studio.order("عروض #lost", "إنشاء", "عملية جديدة");
  // The numbers count from the newest order, so 2 is the first one, in the default male voice. The
  // form holds other words and the female voice by now, which shows that the result follows the
  // order and not the form.
  await studio.order("عروض أخرى", "إنشاء", "متابعة السابق 2");
  expect(studio.snapshot()).toMatchObject({ fresh: { title: "رجالي فخم", pending: false }, notices: [] });
  await studio.order("عروض أخرى", "إنشاء", "متابعة السابق");
  expect(studio.snapshot()).toMatchObject({ fresh: { title: "نسائي حيوي", pending: false }, notices: [] });
  // Two orders were paid, 400 in all. "عروض أخرى" was typed twice but never bought, as both times
  // an earlier order was resumed instead.
  expect(await paid()).toBe(2 * PRICE);
});

test("lost adverts with the same greeting have different names, and a new one doesn't close another", async () => {
  const greeting = "السلام عليكم ورحمة الله وبركاته، أهلًا وسهلًا بكم أعزاءنا الزبائن في";
  const studio = openStudio();
  await studio.order(`${greeting} مطعم الشيباني #lost`, "إنشاء");
  await sandboxControl("repeats", { phone: account.phone, kind: "refused" });
  // The server refuses the repeated request, and the first order must survive that. The question
  // further down still lists it, after the newer one.
  await studio.order("عروض اليوم", "إنشاء", "متابعة السابق");
  await studio.order(`${greeting} بقالة النور #lost`, "إنشاء", "عملية جديدة");

  // Not awaited yet, because the order stays pending until the question about earlier orders is
  // answered with the back button.
  const next = studio.order(`${greeting} بقالة النور #lost`, "إنشاء");
  const question = await pressInAlert("طلب سابق لم تتأكد نتيجته", "رجوع");
  await next;
  expect(question).toMatch(/…بقالة النور #lost»[^]*…مطعم الشيباني #lost»/);
});

/**
 * Repeats the wording of `READY_MEANWHILE` in voiceAdverts.ts, which isn't exported, so the two
 * have to change together.
 */
const READY = "الإعلان جاهز في مكتبة الإعلانات أسفل الشاشة.";

test("an outcome that arrived while the sheet was closed is announced when it is opened", async () => {
  const studio = openStudio();
  const { generateAiVoiceAd } = API;
  // Closes the sheet once the price is confirmed and the request goes out. At that point closing
  // cancels nothing; the order runs on and its outcome waits to be read.
  jest.spyOn(API, "generateAiVoiceAd").mockImplementationOnce((advert) => {
    studio.setSheetOpen(false);
    return generateAiVoiceAd(advert);
  });
  await studio.order("عروض جديدة", "إنشاء");
  studio.setSheetOpen(true);
  expect(studio.snapshot().fresh).toMatchObject({ pending: false });
  await waitFor(() => expect(shownNotice(studio.snapshot())).toMatch(READY));
  // No question about an earlier order comes up, since opening the sheet closed the first one. The
  // same script is now a new purchase, which makes 400.
  await studio.order("عروض جديدة", "إنشاء");
  expect(await paid()).toBe(2 * PRICE);
});

/** The advert arrives, but nobody sees it. */
async function orderAndLeave(script: string) {
  const { generateAiVoiceAd } = API;
  // Closing everything as the request leaves means that the studio is gone when the reply comes.
  // The advert is still stored, but its order stays open because no one was shown the outcome.
  jest.spyOn(API, "generateAiVoiceAd").mockImplementationOnce((advert) => {
    closeAll();
    return generateAiVoiceAd(advert);
  });
  await openStudio().order(script, "إنشاء");
  return openStudio();
}

test("an advert whose file was deleted before anybody saw it is fetched again", async () => {
  const reopened = await orderAndLeave("عروض جديدة");
  const [advert] = await reopened.library.reload();
  await files.deleteFile(advert?.localUri ?? "");
  // Opening the sheet announces and closes open orders whose advert is still kept. With the file
  // gone this one is passed over, so it can be resumed below without another payment.
  reopened.setSheetOpen(true);
  await reopened.order("عروض جديدة", "إنشاء", "متابعة السابق");
  const { fresh } = reopened.snapshot();
  expect(await files.fileInfo(fresh?.localUri ?? "")).toMatchObject({ exists: true });
  expect(await paid()).toBe(PRICE);
});

test("an advert that arrived just before Android ended the app is announced when the sheet is opened", async () => {
  const reopened = await orderAndLeave("عروض جديدة");
  reopened.setSheetOpen(true);
  const announced = `إعلان صوتي «عروض جديدة»:\n${READY}`;
  await waitFor(() => expect(shownNotice(reopened.snapshot())).toBe(announced));
  // Passing with the create button alone proves that the announcement closed the earlier order.
  await reopened.order("زبون آخر", "إنشاء");
  expect(await paid()).toBe(2 * PRICE);
});

test("if Android draws the screen again during an order, it isn't reported as lost", async () => {
  const { generateAiVoiceAd } = API;
  let redrawn: ReturnType<typeof openStudio> | undefined;
  jest.spyOn(API, "generateAiVoiceAd").mockImplementationOnce(async (advert) => {
    closeAll();
    redrawn = openStudio();
    // Gives the new studio time to look for an unfinished order while this one is still running.
    // It has to recognise it as under way; otherwise the script and an unconfirmed notice would
    // appear, and `selectedId` would be null instead of empty.
    await new Promise((resolve) => setTimeout(resolve, 50));
    return generateAiVoiceAd(advert);
  });
  await openStudio().order("عروض جديدة", "إنشاء");
  expect(redrawn?.snapshot()).toMatchObject({ script: "", notices: [], selectedId: "" });
  expect(redrawn?.library.snapshot().items).toMatchObject([{ pending: false }]);
});

/** Requests for adverts wait until their function in the returned list is called. */
function holdRequests() {
  // Taken before the spy is set. Called through `API`, the stub would reach itself again and wait
  // for yet another release.
  const { generateAiVoiceAd } = API;
  const requests: (() => void)[] = [];
  jest.spyOn(API, "generateAiVoiceAd").mockImplementation(async (advert) => {
    await new Promise<void>((resolve) => requests.push(resolve));
    return generateAiVoiceAd(advert);
  });
  return requests;
}

/** Orders an advert whose reply is late. Resolves once the form is free again. */
async function orderSlowly(studio: ReturnType<typeof openStudio>, script: string, ...buttons: string[]) {
  studio.setText(script);
  const ordered = studio.generate();
  // The last button is left out, as it sends the order and so starts the patience timer. The
  // timers must be sped up before that click: at a factor of 100, the 20,000 ms take about 200.
  for (const button of buttons.slice(0, -1)) fireEvent.click(await screen.findByText(button));
  const confirm = await screen.findByText(buttons.at(-1) ?? "");
  const timers = speedUpTimers(100);
  fireEvent.click(confirm);
  while (studio.snapshot().loading) await new Promise((resolve) => setTimeout(resolve, 1000));
  timers.mockRestore();
  // Wrapped in an object because an async function waits for a promise it returns. Returned bare,
  // the caller would get control only after the late reply.
  return { ordered };
}

test("after a while, the next customer doesn't wait for an advert whose reply is late", async () => {
  const studio = openStudio();
  const requests = holdRequests();
  const first = await orderSlowly(studio, "عروض الزبون الأول", "إنشاء");
  expect(studio.snapshot()).toMatchObject({
    notices: [{ isAccepted: true, text: expect.stringMatching(/إعلان آخر/) }],
  });

  const second = studio.order("زبون آخر", "إنشاء", "عملية جديدة");
  // The second request exists only after both dialogs are answered. Released too early,
  // `requests[1]?.()` would silently do nothing and the order would hang.
  await waitFor(() => expect(requests).toHaveLength(2));
  requests[1]?.();
  await second;
  const { selectedId, fresh } = studio.snapshot();
  expect(fresh).toMatchObject({ id: selectedId, words: { text: "زبون آخر" } });
  // The replies come in reverse order. The late one adds its advert and a notice but must leave
  // the second customer's selection as it is.
  requests[0]?.();
  await first.ordered;
  expect(studio.snapshot()).toMatchObject({ selectedId, notices: [{ isAccepted: true }] });
  expect(shownNotice(studio.snapshot())).toMatch(/«عروض الزبون الأول»:\nالإعلان جاهز/);
  expect(studio.library.snapshot().items).toMatchObject([{ pending: false }, { pending: false }]);
  expect(await paid()).toBe(2 * PRICE);
});

test.each([
  ["the same advert, however it is written, isn't paid again", "عروض  اليوم.", PRICE],
  ["another one is no reason not to pay", "زبون آخر", 2 * PRICE],
])("a slow advert that arrives behind the price of %s", async (_, script, expected) => {
  const studio = openStudio();
  const requests = holdRequests();
  const first = await orderSlowly(studio, "عروض اليوم", "إنشاء");
  studio.setText(script);
  const next = studio.generate();
  const confirm = await screen.findByText("إنشاء");
  // Ends the holding of new requests, so that a second order would go straight through. The
  // function already in `requests` still releases the first one.
  jest.restoreAllMocks();
  requests[0]?.();
  await first.ordered;
  fireEvent.click(confirm);
  await next;
  // In the first case the studio selects the advert that has just arrived and sends nothing, so
  // 200 is paid. In the second the words differ, and a new order makes it 400.
  const { fresh, selectedId } = studio.snapshot();
  expect(selectedId).toBe(fresh?.id);
  expect(await paid()).toBe(expected);
});

test("a slow advert that arrives while its price is asked for again isn't paid again", async () => {
  const studio = openStudio();
  const requests = holdRequests();
  const first = await orderSlowly(studio, "عروض اليوم", "إنشاء");
  // Must come before the spy on the price, which it would remove as well.
  jest.restoreAllMocks();
  const { quoteAiVoiceAd } = API;
  jest.spyOn(API, "quoteAiVoiceAd").mockImplementationOnce(async (advert) => {
    requests[0]?.();
    await first.ordered;
    return quoteAiVoiceAd(advert);
  });
  await studio.order("عروض اليوم", "إنشاء");
  expect(await paid()).toBe(PRICE);
});

test("an earlier customer's advert that is resumed and takes long isn't reported as the next customer's", async () => {
  const studio = openStudio();
  await studio.order("عروض #lost", "إنشاء");
  // Set only now, so that the first order is lost by its tag and the resumed request is the one
  // that waits.
  const requests = holdRequests();
  const { ordered } = await orderSlowly(studio, "زبون آخر", "إنشاء", "متابعة السابق");
  // The form holds the next customer's script, but the notice takes its name from the order that
  // was sent.
  expect(shownNotice(studio.snapshot())).toMatch(/^إعلان صوتي «عروض #lost»:\nالإعلان ما زال قيد التجهيز/);
  requests[0]?.();
  await ordered;
});

test("an advert that arrives while its order is being resumed isn't reported as lost", async () => {
  const studio = openStudio();
  const { generateAiVoiceAd } = API;
  let reply = () => {};
  const generate = jest.spyOn(API, "generateAiVoiceAd").mockImplementationOnce(async (advert) => {
    await new Promise<void>((resolve) => (reply = resolve));
    return generateAiVoiceAd(advert);
  });
  const first = studio.order("عروض جديدة", "إنشاء");
  // `reply` is assigned inside the stub, so calling it before the request has gone out would
  // release nothing.
  await waitFor(() => expect(generate).toHaveBeenCalled());
  const reopened = openStudio();
  reopened.setText("عروض جديدة");
  const resumed = reopened.generate();
  for (const button of ["إنشاء", "متابعة السابق"]) fireEvent.click(await screen.findByText(button));
  // There is no await between the last click and this line, so the stub is in place before the
  // resumed order sends. Its network error comes after 100 ms, when the first reply has already
  // stored the advert, and the kept advert must win over the error.
  generate.mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 100));
    return { success: false, network_error: true };
  });
  reply();
  await Promise.all([first, resumed]);
  expect(reopened.snapshot()).toMatchObject({ fresh: { pending: false }, notices: [] });
  expect(reopened.library.snapshot().items).toMatchObject([{ pending: false }]);
  expect(await paid()).toBe(PRICE);
});

test("the refund of a slow advert can still be read after the next customer's has arrived", async () => {
  const studio = openStudio();
  const requests = holdRequests();
  const first = await orderSlowly(studio, "عروض #fail", "إنشاء");
  const second = orderSlowly(studio, "زبون آخر", "إنشاء", "عملية جديدة");
  while (requests.length < 2) await new Promise((resolve) => setTimeout(resolve, 10));
  // The second order is past its price, so closing the sheet doesn't cancel it. The refund of the
  // first arrives unseen.
  studio.setSheetOpen(false);
  requests[0]?.();
  await first.ordered;
  const { ordered } = await second;
  expect(shownNotice(studio.snapshot())).toMatch(/«عروض #fail»:\n.*أُعيد المبلغ/);
  requests[1]?.();
  await ordered;
  // A notice replaces only one of the same order, so neither the second order's "still running"
  // text nor its arrival removes the refund.
  expect(shownNotice(studio.snapshot())).toMatch(/«عروض #fail»:\n.*أُعيد المبلغ/);
  expect(studio.snapshot().fresh).toMatchObject({ words: { text: "زبون آخر" } });
});

test("if an order's first reply comes after it was resumed, the advert isn't stored and shown again", async () => {
  const studio = openStudio();
  const requests = holdRequests();
  const first = await orderSlowly(studio, "عروض جديدة", "إنشاء");
  const resumed = orderSlowly(studio, "عروض جديدة", "إنشاء", "متابعة السابق");
  while (requests.length < 2) await new Promise((resolve) => setTimeout(resolve, 10));
  requests[1]?.();
  await (
    await resumed
  ).ordered;
  const shown = studio.snapshot();
  expect(shown).toMatchObject({ fresh: { pending: false }, notices: [] });
  requests[0]?.();
  await first.ordered;
  // Compares the whole state, so a second notice, a changed selection or a different record would
  // all fail here.
  expect(studio.snapshot()).toEqual(shown);
});

test("an outcome that came while the app was in the background is still shown when the agent returns later", async () => {
  const studio = openStudio();
  studio.setText("عروض #refuse");
  const ordered = studio.generate();
  const confirm = await screen.findByText("إنشاء");
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  const timers = speedUpTimers(100);
  fireEvent.click(confirm);
  // Longer than the 20,000 ms of patience. The outcome has to stop that timer as soon as it is
  // shown, since the payment itself ends only on the agent's return; otherwise the "still running"
  // text would replace the refusal.
  await new Promise((resolve) => setTimeout(resolve, 50_000));
  timers.mockRestore();
  // Restored before the event is sent, so that listeners no longer read "hidden".
  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await ordered;
  expect(shownNotice(studio.snapshot())).toMatch(/\nرصيدك غير كافٍ\.$/);
});

test("closing the sheet cancels a price request that gets no reply", async () => {
  const studio = openStudio();
  let answer = (_reply: ReplyEnvelope) => {};
  const lateReply = new Promise<ReplyEnvelope>((resolve) => (answer = resolve));
  jest.spyOn(API, "quoteAiVoiceAd").mockReturnValueOnce(lateReply);
  studio.setText("عروض جديدة");
  const generation = studio.generate();
  // `generate()` runs up to the price request without a pause, so the sheet can be closed right
  // after the call and `loading` falls at once.
  studio.setSheetOpen(false);
  expect(studio.snapshot().loading).toBe(false);

  studio.setSheetOpen(true);
  const next = studio.order("زبون آخر", "إنشاء");
  // The old price comes while the next order is under way. It must neither open a dialog nor be
  // charged: 200 is paid, not 999.
  answer({ success: true, price: 999 });
  await Promise.all([generation, next]);
  expect(studio.snapshot()).toMatchObject({ fresh: { words: { text: "زبون آخر" } }, loading: false });
  expect(await paid()).toBe(PRICE);
});

test("a refusal or a refund shows the server's words, and the next try is a new order", async () => {
  const studio = openStudio();
  const knownBefore = getOperationsMutationVersion();
  await studio.order("عروض #refuse", "إنشاء");
  expect(shownNotice(studio.snapshot())).toMatch(/\nرصيدك غير كافٍ\.$/);
  expect(getOperationsMutationVersion()).toBeGreaterThan(knownBefore);
  // No button to resume is needed: a plain refusal closes the order, unlike a lost reply.
  await studio.order("عروض #refuse", "إنشاء");
  expect(await paid()).toBe(0);

  const knownOperations = getOperationsMutationVersion();
  await studio.order("عروض #fail", "إنشاء");
  expect(shownNotice(studio.snapshot())).toMatch(/أُعيد المبلغ/);
  expect(getOperationsMutationVersion()).toBeGreaterThan(knownOperations);
  // The sum is net of refunds, so a failed advert that was paid back counts as 0.
  expect(await paid()).toBe(0);

  // No buttons, as the failed price ends the generation before any dialog. There is no order yet
  // either, so the notice has no name.
  await studio.order("عروض #free");
  expect(shownNotice(studio.snapshot())).toBe("تعذر احتساب السعر.");
});

test("nothing is paid if the audio can't be stored, and audio that doesn't fit into the library can still be played", async () => {
  const studio = openStudio();
  jest
    .spyOn(resultFiles, "aiResultDirectory")
    .mockRejectedValueOnce(new Error("تعذر تحديد مساحة حفظ الحساب."));
  // The folder is needed before the payment, so this failure costs nothing and its notice names no
  // order.
  await studio.order("عروض جديدة", "إنشاء");
  expect(shownNotice(studio.snapshot())).toBe("تعذر تحديد مساحة حفظ الحساب.");
  expect(await paid()).toBe(0);

  jest.spyOn(resultFiles, "persistVoiceResult").mockRejectedValueOnce(new Error("ENOSPC"));
  await studio.order("عروض جديدة", "إنشاء");
  const { fresh } = studio.snapshot();
  expect(shownNotice(studio.snapshot())).toMatch(/احفظها على هاتفك/);
  await waitFor(async () => expect((await files.fileInfo(fresh?.localUri ?? "")).exists).toBe(true));
  expect(await paid()).toBe(PRICE);

  // Rejects each write until the mocks are restored, so this time no playable file is left and the
  // paid order has to stay open.
  jest.spyOn(files, "writeBase64").mockRejectedValue(new Error("ENOSPC"));
  await studio.order("عروض أخرى", "إنشاء", "عملية جديدة");
  expect(shownNotice(studio.snapshot())).toMatch(/لا مساحة/);
  jest.restoreAllMocks();
  // Two orders are open by now, and number 1 is the newer one, whose audio could not be written.
  // Resuming it adds no payment: 200 for each of the two adverts.
  await studio.order("عروض أخرى", "إنشاء", "متابعة السابق 1");
  expect(studio.snapshot()).toMatchObject({ fresh: { pending: false }, notices: [] });
  expect(await paid()).toBe(2 * PRICE);
});
