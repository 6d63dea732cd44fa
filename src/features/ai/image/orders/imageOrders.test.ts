/*
 * Takes picture orders from price to payment against the sandbox server, and checks the notice,
 * the library's entries and the money spent. One call, submit, asks for a price, places the order
 * or checks an earlier one, depending on the current quote and the stored orders, so the number
 * and order of presses in a test matter. Faults and mocks lose, delay or replace replies between
 * presses. Studios opened in the same test share the account and its stored orders, which is how
 * leaving and reopening the studio is played through.
 */
import { waitFor } from "@testing-library/react";
import * as putFile from "../../../../files/putFile";
import { rialsText } from "../../../../lib/money";
import { moveClock, speedUpTimers } from "../../../../lib/testing/clock";
import { asList, asRecord } from "../../../../lib/values";
import { cacheFolder, writeText } from "../../../../platform/files";
import { storage } from "../../../../platform/storage";
import { pressInAlert } from "../../../../platform/testing/pressInAlert";
import { API } from "../../../../services/api";
import { getOperationsMutationVersion } from "../../../../services/operations/mutations";
import { getAccountScope } from "../../../../services/session/accountScope";
import { clearAuthSessionAsync } from "../../../../services/session/secureSession";
import { sandboxControl } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import { replyData, type ReplyEnvelope } from "../../../../services/replies";
import { libraryRows, stateOfRow, titleOfRow } from "../library/libraryRows";
import { createAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { type AiImageInput, inputKeyOf } from "../request/imageRequest";
import { isImageOrder, isImageResult } from "./imageRecords";
import { createImageOrders } from "./useAiImageGeneration";

/** Orders against the sandbox server. Tags in the prompt choose their outcome (sandbox/ai/outcomeTags.ts). */

const PRICE = 150;

/**
 * paid() is the net amount: it goes from 0 to 150 with an order and back to 0 after a refund.
 */
const { account, closeAfterTest, closeAll, paid } = signInBeforeEach({ balance: 10_000 });

/**
 * Builds a new library and new order state for the same account on each call, so a second call
 * acts as the reopened studio while the first one may still be running. Both are closed after the
 * test.
 */
function openStudio() {
  const scope = getAccountScope(account);
  const library = createAiResultLibrary(scope, "image");
  const onReady = jest.fn();
  const studio = createImageOrders({ scope, library, onReady });
  closeAfterTest(library.open(), studio.open());
  return {
    ...studio,
    library,
    onReady,
    // Reads the snapshot, not the storage. A studio that was just opened needs library.reload()
    // before it shows entries stored by another one. Newer orders come first.
    orders: () => library.snapshot().items.filter(isImageOrder),
    results: () => library.snapshot().items.filter(isImageResult),
  };
}

const input = (prompt: string, images: AiImageInput["images"] = []): AiImageInput => ({
  familyId: "smart",
  selectedVariant: null,
  prompt,
  images,
});

/**
 * Sets a fault for the next create request of this account's phone. The tests count on it being
 * used up by one request: "drop" loses the request before the server knows the order, "cut" loses
 * the reply of an order that was carried out, "reply" swaps that reply for the given one, and
 * "delay" makes it late.
 */
const breakCreate = (kind: string, reply?: ReplyEnvelope) =>
  sandboxControl("fault", { path: "/api/images/create", kind, reply, phone: account.phone, delayMs: 300 });

/**
 * Has to run next to the submit that opens the alert, inside one Promise.all: that submit doesn't
 * end until a button is pressed, so awaiting it first would hang.
 */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

test("a confirmed price brings a picture, and the same order needs a new price", async () => {
  const studio = openStudio();
  const order = input("محل جوالات");
  // Two presses at once must act as one. If the second one counted as the confirmation, the order
  // would be paid before the agent has seen its price, and paid() would no longer be 0.
  await Promise.all([studio.submit(order), studio.submit(order)]);
  expect(studio.snapshot().quote).toMatchObject({ price: PRICE });
  expect(await paid()).toBe(0);

  await Promise.all([studio.submit(order), studio.submit(order)]);
  expect(studio.snapshot()).toMatchObject({ quote: null, busy: "", notice: "" });
  expect(studio.orders()).toMatchObject([
    { pending: false, status: "completed", title: "محل جوالات", priceText: rialsText(150, 0) },
  ]);
  expect(studio.onReady).toHaveBeenCalled();
  // The order's reply is stored without waiting for the copies of its pictures, so the result is
  // polled for instead of being read at once.
  await waitFor(() => expect(studio.results()).toMatchObject([{ mimeType: "image/png" }]));
  expect(await paid()).toBe(PRICE);
});

test("an order that the server refuses is closed at once and can be placed again", async () => {
  const studio = openStudio();
  const order = input("محل #refuse");
  await studio.submit(order);
  // Read after the price and just before the order, so that a higher version can come from nothing
  // but the refused order.
  const knownOperations = getOperationsMutationVersion();
  await studio.submit(order);
  // The account's other phone may have spent the balance that is shown here.
  expect(getOperationsMutationVersion()).toBeGreaterThan(knownOperations);
  expect(studio.snapshot()).toMatchObject({ quote: null, notice: "رصيدك غير كافٍ." });
  expect(studio.orders()).toMatchObject([{ pending: false, status: "failed" }]);
  // The refused order is no longer pending, so this press asks for a price again instead of
  // checking the old order.
  await studio.submit(order);
  expect(studio.snapshot().quote).not.toBeNull();
});

test("a refusal that came while the app was in the background can be read when the agent returns", async () => {
  const studio = openStudio();
  const order = input("محل #refuse");
  await studio.submit(order);
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  const timers = speedUpTimers(100);
  // Not awaited: the submit is still to be running when the agent comes back, and the notice is
  // read in the meantime.
  const ordered = studio.submit(order);
  while (!studio.snapshot().notice) await new Promise((resolve) => setTimeout(resolve, 100));
  // Longer than the notice stays on a visible screen, as the last wait of this test shows. If its
  // time also ran in the background, the refusal would be gone before the agent could read it.
  await new Promise((resolve) => setTimeout(resolve, 20_000));
  // The real visibility must be back before the event is sent, as a listener that reads it would
  // otherwise still find the app hidden.
  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await ordered;
  expect(studio.snapshot().notice).toBe("رصيدك غير كافٍ.");
  await new Promise((resolve) => setTimeout(resolve, 20_000));
  timers.mockRestore();
  expect(studio.snapshot().notice).toBe("");
});

test("if a refused request is the copy of one that was carried out, the picture is shown instead of the refusal", async () => {
  const studio = openStudio();
  const order = input("محل");
  await studio.submit(order);
  // The fault replaces the reply, while the order itself is carried out. The refusal is therefore
  // false, and the app can find that out only by asking the server about the order before it shows
  // the message.
  await breakCreate("reply", { success: false, error: "انتهت صلاحية السعر. اعرض السعر من جديد." });
  await studio.submit(order);
  expect(studio.snapshot().notice).toBe("");
  expect(studio.orders()).toMatchObject([{ pending: false, status: "completed" }]);
});

test("after a lost reply, the same button checks the order instead of paying again", async () => {
  const studio = openStudio();
  const order = input("محل #lost");
  await studio.submit(order);
  await studio.submit(order);
  expect(studio.snapshot()).toMatchObject({ notice: expect.stringMatching(/افحص الطلب/), quote: null });
  expect(studio.orders()).toMatchObject([{ pending: true }]);
  // The space at the end doesn't make this another order. The press is matched with the pending
  // one and checks it, so paid() stays at 150.
  await studio.submit(input("محل #lost "));
  expect(studio.snapshot().notice).toBe("تم تحديث مكتبة النتائج.");
  expect(studio.orders()).toMatchObject([{ pending: false }]);
  expect(await paid()).toBe(PRICE);
});

test("an order whose request is refused stays open and keeps the reason, until the next try", async () => {
  const studio = openStudio();
  const order = input("محل");
  const refusal = { success: false, httpStatus: 403, error: "رصيدك غير كافٍ." };
  // The mock answers in place of the server, which never hears of the order. A refusal of this
  // kind doesn't prove that nothing was placed, so the entry stays pending and keeps the reason.
  jest.spyOn(API, "createAiImage").mockResolvedValueOnce(refusal);
  await studio.submit(order);
  await studio.submit(order);
  expect(studio.snapshot().notice).toMatch(/^رصيدك غير كافٍ\.\n.*افحص الطلب/);
  expect(studio.orders()).toMatchObject([{ pending: true, refusal: "رصيدك غير كافٍ." }]);
  // This press checks the order. The server's history doesn't list it, so the notice can now say
  // that nothing was charged.
  await studio.submit(order);
  expect(studio.snapshot().notice).toMatch(/لم يُخصم شيء/);

  await studio.submit(order);
  // The resumed order loses its reply, so its outcome is open again. The reason stored with the
  // first try must be cleared, or the entry would explain the new state with an old refusal.
  await breakCreate("cut");
  await Promise.all([studio.submit(order), answer("متابعة السابق")]);
  expect(studio.orders()).toMatchObject([{ pending: true, refusal: "" }]);
});

const pickPhotos = (...names: string[]) =>
  Promise.all(
    names.map(async (fileName) => {
      // The same name gets a new address with each pick, as with a real picker, so photos can't be
      // matched by their address.
      const uri = `${cacheFolder}${Math.random()}-${fileName}`;
      await writeText(uri, "picture");
      // Each photo has another size.
      const fileSize = fileName.charCodeAt(0);
      // The size is the code of the name's first letter: 102 for "first.jpg" and 110 for
      // "next.jpg". Names that begin with the same letter would get the same size.
      return { uri, fileName, mimeType: "image/jpeg", width: 4, height: 3, fileSize };
    }),
  );

test.each([
  ["goes on after the studio was left", true],
  ["ended with the app", false],
])(
  "an order whose upload %s neither delays nor replaces the next one with the same words",
  async (_, goesOn) => {
    const create = jest.spyOn(API, "createAiImage");
    const send = putFile.putFile;
    let endUpload = () => {};
    // Holds the first upload until endUpload is called. That function gets its effect when the
    // upload starts, so the test waits for the upload before it goes on. Later uploads run
    // normally.
    const firstUpload = jest.spyOn(putFile, "putFile").mockImplementationOnce(async (...file) => {
      await new Promise<void>((resolve) => (endUpload = resolve));
      return send(...file);
    });
    const before = openStudio();
    const first = input("إزالة الخلفية", await pickPhotos("first.jpg"));
    await before.submit(first);
    const ordering = before.submit(first);
    await waitFor(() => expect(firstUpload).toHaveBeenCalled());
    closeAll();

    const studio = openStudio();
    await studio.library.reload();
    // The same customer's photo, picked again.
    await studio.submit(input("ازالة الخلفية", await pickPhotos("first.jpg")));
    // The photo has another address and the first word lacks its hamza, yet this counts as the
    // order that is still being uploaded. No price is offered, so it can't be paid a second time.
    expect(studio.snapshot()).toMatchObject({ notice: "الطلب قيد الإرسال. انتظر قليلًا.", quote: null });

    const next = input("إزالة الخلفية", await pickPhotos("next.jpg"));
    await studio.submit(next);
    await studio.submit(next);
    // The later order is finished and listed first, while the earlier one is still pending.
    // Neither has taken the other's entry.
    expect(studio.orders()).toMatchObject([
      { inputKey: inputKeyOf(next), pending: false },
      { pending: true },
    ]);
    // In the other case the upload never ends, as if the app had been closed in the middle of it.
    if (goesOn) {
      endUpload();
      await ordering;
    }
    // The create requests in the order they were sent: the second order overtakes the first.
    // Arrays must match in length, so this also proves that nothing was sent beyond the one or two
    // expected requests.
    const photos = create.mock.calls.map(([body]) => asRecord(body).uploads);
    expect(photos).toMatchObject(
      [[{ fileName: "next.jpg" }], [{ fileName: "first.jpg" }]].slice(0, goesOn ? 2 : 1),
    );
  },
);

test("a lost order is resumed and paid once, also if its photos are picked in another order", async () => {
  await breakCreate("cut");
  const before = openStudio();
  const order = input("محل عطور", await pickPhotos("1.jpg", "2.jpg"));
  await before.submit(order);
  await before.submit(order);
  const { orderId = "" } = before.orders()[0] ?? {};

  const studio = openStudio();
  await studio.library.reload();
  // The double space, the swapped photos and their new addresses must still lead to the earlier
  // order. The sizes, 49 for "1.jpg" and 50 for "2.jpg", stay with their photos.
  const again = input("محل  عطور", await pickPhotos("2.jpg", "1.jpg"));
  await studio.submit(again);
  await Promise.all([studio.submit(again), answer("متابعة السابق")]);
  expect(studio.orders()).toMatchObject([{ orderId, pending: false, status: "completed" }]);
  // 150 for the picture and 25 for each of the two photos make 200. A second payment would make it
  // 400.
  expect(await paid()).toBe(PRICE + 2 * 25);
});

test.each<(orderId: string) => ReplyEnvelope>([
  () => ({ RC: 2, pending: true, message: "قيد التنفيذ" }),
  (orderId) => ({ status: "processing", orderId }),
])(
  "an accepted order is followed in the library and paid once, whatever its reply looks like (%#)",
  async (replyTo) => {
    const studio = openStudio();
    const order = input("محل عطور");
    await studio.submit(order);
    // The order's id is known from the quote on, before anything is sent. The first kind of reply
    // has no id, so its order can be stored only under this known one.
    const reply = replyTo(studio.snapshot().quote?.orderId ?? "");
    await breakCreate("reply", reply);
    await studio.submit(order);
    expect(studio.snapshot().notice).toBe("");
    expect(studio.onReady).toHaveBeenCalled();
    // checkedAt is set when a reply is stored as a description of the order. From then on the
    // order counts as placed and can't be marked as never placed.
    expect(studio.orders()).toMatchObject([{ pending: true, checkedAt: expect.any(Number) }]);

    await studio.submit(order);
    expect(studio.orders()).toMatchObject([{ pending: false, status: "completed" }]);
    expect(await paid()).toBe(PRICE);
  },
);

test.each([
  ["with another hamza and comma", "ازاله الخلفيه لمحل احمد", "first.jpg", "smart", 1],
  ["for another photo", "إزالة الخلفية، لمحل أحمد", "next.jpg", "smart", 2],
  ["from another model", "إزالة الخلفية، لمحل أحمد", "first.jpg", "grok", 2],
])(
  "while a picture is being made, the same order %s is checked or paid",
  async (_, words, photo, familyId, payments) => {
    const studio = openStudio();
    const order = input("إزالة الخلفية، لمحل أحمد #slow", await pickPhotos("first.jpg"));
    await studio.submit(order);
    await studio.submit(order);
    expect(studio.orders()).toMatchObject([{ pending: true, status: "processing" }]);

    const next = { ...input(`${words} #slow`, await pickPhotos(photo)), familyId };
    await studio.submit(next);
    // Two presses either check the running order twice or price and place a new one. The number of
    // entries tells which: 1 if the order was recognized, 2 if it was taken for another.
    await studio.submit(next);
    expect(studio.orders()).toHaveLength(payments);
  },
);

test("a paid picture that the phone has no room for is reported, and a check brings it", async () => {
  const studio = openStudio();
  const order = input("محل");
  await studio.submit(order);
  const create = API.createAiImage;
  jest.spyOn(API, "createAiImage").mockImplementationOnce(async (body) => {
    const reply = await create(body);
    // The storage fails from here on, after the server has carried out the order. The pending
    // entry was stored before the request, so it survives, and just the reply can't be written.
    // Breaking the storage earlier would test an order that was never sent.
    jest.spyOn(storage, "setItem").mockRejectedValue(new Error("QuotaExceededError"));
    return reply;
  });
  await studio.submit(order);
  expect(studio.snapshot().notice).toMatch(/افحص الطلب/);
  // Gives the storage back, so that the check can write what the server says.
  jest.restoreAllMocks();
  await studio.submit(order);
  expect(studio.orders()).toMatchObject([{ pending: false, status: "completed" }]);
  expect(await paid()).toBe(PRICE);
});

test("an order that never reached the server is marked as not placed, and resuming it keeps its id and price", async () => {
  await breakCreate("drop");
  const { createAiImage } = API;
  const create = jest.spyOn(API, "createAiImage");
  const studio = openStudio();
  const order = input("محل");
  const states = () => libraryRows(studio.orders(), [], []).map(stateOfRow);
  await studio.submit(order);
  await studio.submit(order);
  // The third press checks the order. The history doesn't list it, which turns the entry from
  // pending into one that was never placed.
  await studio.submit(order);
  expect(studio.snapshot().notice).toMatch(/لم يُخصم شيء/);
  expect(states()).toEqual([expect.stringMatching(/لم يُخصم شيء/)]);

  create.mockImplementationOnce((body) => {
    // Looks at the library while the request is being sent again. From this moment the order may
    // be charged, so the row must already have stopped saying that nothing was.
    expect(states()).toEqual(["لم تتأكد النتيجة"]);
    return createAiImage(body);
  });
  await studio.submit(order);
  await Promise.all([studio.submit(order), answer("متابعة السابق")]);
  expect(studio.orders()).toMatchObject([{ pending: false, status: "completed" }]);
  expect(await paid()).toBe(PRICE);
  const [first, second] = create.mock.calls.map(([body]) => body as Record<string, unknown>);
  // The resumed request repeats the id and the price token of the lost one. If the first request
  // still arrived, the server could tell that both are the same order.
  expect(second).toMatchObject({ orderId: first?.orderId, quoteToken: first?.quoteToken });
});

test("a check that says nothing about a lost order doesn't make it a paid one", async () => {
  await breakCreate("drop");
  const studio = openStudio();
  const order = input("محل");
  for (let press = 1; press <= 2; press += 1) await studio.submit(order);
  // A reply can report success without describing the order. It must not count as proof of a
  // payment, so the history is asked next, and it doesn't list the order.
  jest.spyOn(API, "checkAiImage").mockResolvedValue({ success: true, status: "not_found" });
  await studio.submit(order);
  expect(studio.snapshot().notice).toMatch(/لم يُخصم شيء/);
  expect(studio.orders()).toMatchObject([{ wasNeverPlaced: true }]);
});

test("an order that was sent again later can still arrive, so the next one asks about it", async () => {
  const studio = openStudio();
  const order = input("محل");
  await studio.submit(order);
  await breakCreate("drop");
  await studio.submit(order);
  // Puts 15 minutes between the first sending and the next one, so that the two can be told apart
  // by their age.
  moveClock(15 * 60_000);
  // Check and price.
  for (let press = 1; press <= 2; press += 1) await studio.submit(order);
  await breakCreate("drop");
  // Sends the same order again, and this request is lost, too. The check that follows finds
  // nothing on the server.
  await Promise.all([studio.submit(order), answer("متابعة السابق")]);
  await studio.bringUpToDate();
  expect(studio.orders()).toMatchObject([{ pending: false, wasNeverPlaced: true }]);

  await studio.submit(order);
  // The alert must appear here, or there is no button to press. The age of the order counts from
  // its latest sending, which is recent, and not from the first one 15 minutes ago.
  await Promise.all([studio.submit(order), answer("متابعة السابق")]);
  expect(await paid()).toBe(PRICE);
});

test.each([
  ["was carried out", "delay", { status: "completed", wasNeverPlaced: false }],
  ["was sent again", "cut", { pending: true, wasNeverPlaced: false }],
])("a late list of orders doesn't hide an order that %s meanwhile", async (_, resent, expected) => {
  const studio = openStudio();
  const order = input("محل");
  await studio.submit(order);
  await breakCreate("drop");
  await studio.submit(order);
  const { getAiImageHistory } = API;
  let deliver = () => {};
  const ask = jest.spyOn(API, "getAiImageHistory").mockImplementationOnce(async () => {
    // The list is fetched now but handed over when deliver is called, after the order was sent
    // again. It is a true list from before that, and so it lacks the order.
    const reply = await getAiImageHistory();
    await new Promise<void>((resolve) => (deliver = resolve));
    return reply;
  });
  const checking = studio.submit(order);
  await waitFor(() => expect(ask).toHaveBeenCalled());
  // Ends the wait of the screen but not the request, which goes on in the background with its old
  // list.
  studio.stopWaiting();
  await checking;

  const again = input("محل.");
  await studio.submit(again);
  await breakCreate(resent);
  await Promise.all([studio.submit(again), answer("متابعة السابق")]);
  deliver();
  // The check has already ended for the screen, so there is nothing to await. The pause gives the
  // late list time to be compared with the stored order, which was sent again in the meantime.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(studio.orders()).toMatchObject([expected]);
});

test("an order whose request arrives late is found, although the server did not know it at first", async () => {
  await breakCreate("drop");
  const create = jest.spyOn(API, "createAiImage");
  const studio = openStudio();
  const order = input("محل");
  // Price, order and check.
  for (let press = 1; press <= 3; press += 1) await studio.submit(order);
  expect(studio.orders()).toMatchObject([{ pending: false, wasNeverPlaced: true }]);
  // Sends the lost request's own body straight to the server, as if it had arrived late. The app
  // isn't told.
  await API.createAiImage(create.mock.calls[0]![0]);
  // The entry isn't pending, so the round over open orders skips it. It is found because the
  // history is also read for orders that were marked as never placed.
  await studio.bringUpToDate();
  expect(studio.orders()).toMatchObject([{ status: "completed", wasNeverPlaced: false }]);
});

test("an order that arrived after the last check still asks, if the server can't be asked again", async () => {
  await breakCreate("drop");
  const create = jest.spyOn(API, "createAiImage");
  const studio = openStudio();
  const order = input("محل");
  for (let press = 1; press <= 3; press += 1) await studio.submit(order);
  await API.createAiImage(create.mock.calls[0]![0]);
  moveClock(15 * 60_000);
  const offline = { success: false, network_error: true };
  const requests = [jest.spyOn(API, "checkAiImage"), jest.spyOn(API, "getAiImageHistory")];
  for (const request of requests) request.mockResolvedValue(offline);
  // Neither request reaches the server, so this teaches the app nothing about the order. A failed
  // check must not pass for a fresh confirmation that it was never placed.
  await studio.bringUpToDate();
  for (const request of requests) request.mockRestore();

  await studio.submit(order);
  // Here, too, the alert must appear. Continuing the earlier order, which the server has already
  // carried out, leaves the payment at 150. A new order would make it 300.
  await Promise.all([studio.submit(order), answer("متابعة السابق")]);
  expect(await paid()).toBe(PRICE);
});

test("an order continues after the studio was closed, and the reopened studio waits for it", async () => {
  await breakCreate("delay");
  const left = openStudio();
  const order = input("محل");
  await left.submit(order);
  const sending = left.submit(order);
  // The pending entry is stored before the reply comes. Opening the second studio earlier could
  // miss it.
  await waitFor(() => expect(left.orders()).toMatchObject([{ pending: true }]));

  const studio = openStudio();
  await studio.library.reload();
  await studio.submit(order);
  // The second studio knows that the first one is still sending, so it neither checks the order
  // nor offers a price.
  expect(studio.snapshot().notice).toBe("الطلب قيد الإرسال. انتظر قليلًا.");
  await sending;
  expect(left.orders()).toMatchObject([{ pending: false, status: "completed" }]);
  expect(await paid()).toBe(PRICE);
});

test("an order that fails after its payment is shown as refunded, and the balance is refreshed", async () => {
  const studio = openStudio();
  const order = input("محل #slow #fail");
  await studio.submit(order);
  await studio.submit(order);
  expect(studio.orders()).toMatchObject([{ pending: true, status: "processing" }]);
  expect(await paid()).toBe(PRICE);
  // Read after the payment, so a higher version must come from the refund. It is reported when a
  // pending order turns out to be finished.
  const knownOperations = getOperationsMutationVersion();
  for (let check = 1; check <= 3; check += 1) await studio.submit(order);
  expect(studio.orders()).toMatchObject([{ pending: false, status: "refunded" }]);
  expect(getOperationsMutationVersion()).toBeGreaterThan(knownOperations);
  expect(await paid()).toBe(0);
});

test("an expired price pays nothing, and the next press asks for a new one", async () => {
  const studio = openStudio();
  const order = input("محل");
  await studio.submit(order);
  const first = studio.snapshot().quote;
  // Stops the phone's clock one minute after the price has expired. The second press must then
  // bring a new token instead of an order.
  jest.spyOn(Date, "now").mockReturnValue((first?.expiresAt ?? 0) + 60_000);
  await studio.submit(order);
  expect(studio.snapshot().quote?.quoteToken).not.toBe(first?.quoteToken);
  expect(await paid()).toBe(0);
  await studio.submit(order);
  expect(await paid()).toBe(PRICE);
});

test("a price lasts as long as the server says, even if the phone's clock is ahead", async () => {
  // Taken before the spy is set. Calling Date.now inside its own replacement would call itself
  // without end.
  const { now } = Date;
  // The sandbox's prices last ten minutes.
  jest.spyOn(Date, "now").mockImplementation(() => now() + 599_500);
  const studio = openStudio();
  await studio.submit(input("محل"));
  // The phone's clock is 599.5 seconds ahead, so a ten-minute price compared with it would have
  // 0.5 seconds left. After 0.7 seconds it would be gone if the app didn't allow for the
  // difference.
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(studio.snapshot().quote).toMatchObject({ price: PRICE });
});

test("opening the library checks the orders that were running when the studio was closed", async () => {
  const left = openStudio();
  const order = input("محل #slow");
  await left.submit(order);
  await left.submit(order);
  expect(left.orders()).toMatchObject([{ pending: true }]);

  // A slow order isn't finished at the first check, so the library is opened several times, each
  // time in a new studio.
  for (let opening = 1; opening <= 3; opening += 1) await openStudio().bringUpToDate();
  // The first screen is still mounted and is updated, too.
  expect(left.orders()).toMatchObject([{ pending: false, status: "completed" }]);
  // The one call comes from placing the order. Checks made by an opened library don't call the
  // first studio's onReady again.
  expect(left.onReady).toHaveBeenCalledTimes(1);
});

test.each([
  ["the agent opens the library", 2],
  ["the next order opens the library", 3],
])("a picture that arrived while the studio was closed counts as seen when %s", async (_, payments) => {
  const left = openStudio();
  const order = input("محل");
  await left.submit(order);
  const { createAiImage } = API;
  jest.spyOn(API, "createAiImage").mockImplementationOnce((body) => {
    // Closes the studio when the order is sent, so its reply is stored while no library is on the
    // screen. The order is finished, but not yet seen.
    closeAll();
    return createAiImage(body);
  });
  await left.submit(order);

  const studio = openStudio();
  const next = input("مطعم");
  // The number of payments also chooses the case: with 2 the library is opened directly, with 3
  // another order is priced and placed, which opens it.
  if (payments === 2) await studio.bringUpToDate();
  else for (let press = 1; press <= 2; press += 1) await studio.submit(next);
  expect(studio.orders().at(-1)).toMatchObject({ title: "محل", pending: false, status: "completed" });
  await studio.submit(order);
  // The app doesn't ask about the first one.
  await studio.submit(order);
  // The first order and its repetition make 300, and with the order in between 450. No alert is
  // answered here, so being asked about the seen order would keep the repetition from being paid.
  expect(await paid()).toBe(payments * PRICE);
});

test("once the form has changed, a late price or check changes neither the screen nor the next order", async () => {
  const studio = openStudio();
  const [order, next] = [input("محل"), input("مطعم")];
  const submitAndChange = async (path: "quote" | "check") => {
    await sandboxControl("fault", {
      path: `/api/images/${path}`,
      kind: "delay",
      phone: account.phone,
      delayMs: 300,
    });
    // Not awaited, so that stopWaiting runs while the delayed reply is still on its way. The
    // submit then ends without it.
    const submitted = studio.submit(order);
    studio.stopWaiting();
    await submitted;
    expect(studio.snapshot().busy).toBe("");
  };
  const ask = jest.spyOn(API, "quoteAiImage");
  await submitAndChange("quote");
  await studio.submit(next);
  // Waits for the reply to the abandoned price request. Without this the next line could pass
  // simply because the late price hadn't come yet.
  await ask.mock.results[0]?.value;
  expect(studio.snapshot().quote?.inputKey).toMatch(/مطعم/);

  await studio.submit(order);
  await breakCreate("cut");
  await studio.submit(order);
  await submitAndChange("check");
  // The abandoned check still updates the library. It just no longer shows the library or changes
  // the notice.
  await waitFor(() => expect(studio.orders()).toMatchObject([{ pending: false, status: "completed" }]));
  expect(studio.onReady).not.toHaveBeenCalled();

  // The agent hasn't seen the outcome.
  await studio.submit(next);
  // The outcome was stored but never shown, so the app asks about the earlier order before it
  // takes a new one. Choosing a new one adds a second payment: 2 × 150 = 300.
  await Promise.all([studio.submit(next), answer("عملية جديدة")]);
  expect(await paid()).toBe(2 * PRICE);
});

test("opening the library lists the pictures of another phone with their time", async () => {
  const { quoteToken } = replyData(await API.quoteAiImage({ prompt: "محل", family: "smart" }));
  const ordered = { prompt: "محل", family: "smart", orderId: "img_elsewhere", quoteToken };
  // Placed directly through the API, so the library has no entry for it, as with an order from
  // another phone.
  await API.createAiImage({ ...ordered, client_trx_id: "img_elsewhere" });
  const createdAt = new Date(Date.now() - 1000).toISOString();
  const history = await API.getAiImageHistory();
  const [entry] = asList(replyData(history).orders);
  // The first call gets the failure, the later ones the list. The second entry of the list has no
  // order id and must be skipped.
  jest
    .spyOn(API, "getAiImageHistory")
    .mockResolvedValue({ success: true, orders: [{ ...asRecord(entry), createdAt }, { status: "failed" }] })
    .mockResolvedValueOnce({ success: false });

  const left = openStudio();
  await left.bringUpToDate();
  expect(left.snapshot().listing).toBe("failed");
  // The session ends while the list is loading. The library is then no longer current, and nothing
  // from the list may be stored.
  await Promise.all([left.bringUpToDate(), clearAuthSessionAsync()]);
  expect(left.orders()).toEqual([]);

  const studio = openStudio();
  await studio.bringUpToDate();
  expect(studio.orders()).toMatchObject([{ orderId: "img_elsewhere", pending: false, createdAt }]);
  const [row] = libraryRows(studio.orders(), studio.results(), []);
  expect(row && titleOfRow(row)).toMatch(/^صورة .*\d/);
});

test("a refunded picture says so, however the server writes it", async () => {
  const studio = openStudio();
  const order = input("محل");
  await studio.submit(order);
  // The reply names its own id, img_1. The order is stored under that id and the entry with the
  // former one is removed, so the test expects a single row. The status in capitals must read as a
  // refund, too.
  await breakCreate("reply", { success: true, orderId: "img_1", status: "REFUNDED", pending: false });
  await studio.submit(order);
  const rows = libraryRows(studio.orders(), studio.results(), []);
  expect(rows.map(stateOfRow)).toEqual([expect.stringMatching(/أُعيد المبلغ/)]);
});

test("if not all pictures can be uploaded, nothing is ordered", async () => {
  const create = jest.spyOn(API, "createAiImage");
  // The server reports success but gives no upload for the one photo. Ordering now would pay for a
  // picture made without it.
  jest.spyOn(API, "prepareAiImage").mockResolvedValue({ success: true, uploads: [] });
  const picture = { fileName: "a.jpg", mimeType: "", width: null, height: null, fileSize: null };
  const studio = openStudio();
  const order = input("", [{ uri: `${cacheFolder}a.jpg`, ...picture }]);
  await studio.submit(order);
  await studio.submit(order);
  expect(studio.snapshot().notice).toBe("تعذر تجهيز جميع الصور.");
  expect(studio.orders()).toMatchObject([{ pending: false }]);
  expect(create).not.toHaveBeenCalled();
});

test("the restored history keeps its titles", async () => {
  const first = openStudio();
  const order = input("محل");
  await first.submit(order);
  await first.submit(order);
  const [{ id = "" } = {}] = first.orders();
  // Removes the order's entry, which held the title. The history gives no title to the restored
  // picture, and an undefined field keeps its stored value, so the title has to come from the
  // picture's own entry.
  await first.library.remove(id);

  await first.restoreHistory();
  expect(first.orders()).toMatchObject([{ id, pending: false }]);
  expect(first.results()).toMatchObject([{ title: "محل" }]);
});
