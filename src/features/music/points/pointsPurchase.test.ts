/*
 * Takes purchases of music points from the price to the receipt on a sandbox server, and compares
 * what the studio shows with what is stored on the device and what the server has booked. A test
 * opens a studio, asks for a price with `preview`, orders with `confirm` and settles an unclear
 * outcome with `check`; `back` leads to the packages again. Faults and mocks are set just before
 * the call they should hit, because an earlier call would use them up. Opening a second studio on
 * the same storage plays the part of a restarted app.
 */
import { waitFor } from "@testing-library/react";
import { asRecord } from "../../../lib/values";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { getAccountScope } from "../../../services/session/accountScope";
import { clearAuthSessionAsync } from "../../../services/session/secureSession";
import { sandboxControl, type SandboxAccount } from "../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../services/testing/signInBeforeEach";
import { createMusicPoints } from "./musicPoints";
import { pointsStorageKey } from "./openPurchase";

/** Uses the sandbox server, where the package chooses the outcome (sandbox/api/musicPoints.ts). */

const UNCONFIRMED = "تعذّر تأكيد النتيجة. افحص الحالة قبل شراء باقة أخرى.";

/**
 * The balance covers the packages bought below (500, 1200 and 2300), but not "points-2500", whose
 * refusal one of the tests needs.
 */
const { account, closeAfterTest, paid } = signInBeforeEach({ balance: 10_000 });

/**
 * Opens a studio for the signed-in account and merges its store and controller into one object.
 * Opening also looks for a purchase left in storage, so the wait for `busy` to end lets a test
 * read what was found straight away.
 */
async function openStudio() {
  const scope = getAccountScope(account);
  const points = createMusicPoints(scope, `${scope}:region:south`);
  const close = points.open();
  closeAfterTest(close);
  const purchase = () => points.snapshot().purchase;
  await waitFor(() => expect(purchase().busy).toBe(false));
  return { ...points, ...points.controller, purchase, close };
}

/** Returns the open purchase as a restarted app finds it, with only the storage left. */
function findAfterRestart() {
  // `isolateModules` runs its callback synchronously and returns nothing, so the promise is
  // carried out through this variable.
  let found: Promise<unknown> = Promise.resolve();
  jest.isolateModules(() => {
    // A fresh copy of the module knows nothing that the first copy kept in memory. It still reads
    // the outer `storage`, which is what survives a restart.
    const { findOpenPurchase } = jest.requireActual<typeof import("./openPurchase")>("./openPurchase");
    found = findOpenPurchase(storage, getAccountScope(account));
  });
  return found;
}

const points = async () => (await API.musicPoints("catalog")).balance;
const stored = () => storage.getItem(pointsStorageKey(getAccountScope(account)));
/**
 * Arms one fault for one call of the action by this account. `reply` matters for the kind "reply",
 * where it replaces the server's answer; the other kinds used here leave it empty.
 */
const breakNext = (action: string, kind: string, reply = {}) =>
  sandboxControl("fault", { path: `/api/music/points/${action}`, kind, phone: account.phone, reply });

test("a package is bought once at the confirmed price, also for a customer", async () => {
  const customer = await sandboxControl<SandboxAccount>("account");
  const studio = await openStudio();
  // Both prices are requested at once, and the first request wins: the preview is for 100 points,
  // not 250.
  await Promise.all([studio.preview("points-100"), studio.preview("points-250")]);
  expect(studio.purchase()).toMatchObject({ phase: "preview", preview: { amount: 500, points: 100 } });
  // Two presses in the same moment must lead to one payment, so 500 is paid below and not 1000.
  await Promise.all([studio.confirm(), studio.confirm()]);
  expect(studio.purchase()).toMatchObject({ phase: "completed", receipt: { points: 100, recipient: null } });
  // The account starts with 20 points, so 100 more make 120.
  expect([await paid(), await points()]).toEqual([500, 120]);
  await waitFor(() => expect(studio.snapshot().catalog?.balance).toBe(120));

  await studio.back();
  await studio.preview("points-250", customer.id);
  await studio.confirm();
  expect(studio.purchase().receipt).toMatchObject({ points: 250, recipient: { id: String(customer.id) } });
  // The customer gets these 250 points, so the payer's balance stays at 120 while the money adds
  // up: 500 + 1200 = 1700.
  expect([await paid(), await points()]).toEqual([1700, 120]);
});

test("a dropped price isn't shown, and doesn't block the next one", async () => {
  const studio = await openStudio();
  // Not awaited, so that the price is dropped while its request is still running.
  const first = studio.preview("points-100");
  studio.dropPrice();
  expect(studio.purchase()).toMatchObject({ phase: "form", busy: false });
  const second = studio.preview("points-250");
  // The late end of the dropped request must not touch the second one, which is still waiting for
  // its price and has to stay busy.
  await first;
  expect(studio.purchase()).toMatchObject({ phase: "quoting", busy: true });
  await second;
  expect(studio.purchase()).toMatchObject({ phase: "preview", busy: false, preview: { points: 250 } });
});

test("after a lost reply nothing else can be bought until the purchase has been found", async () => {
  const studio = await openStudio();
  // No fault is armed here: for this package the sandbox loses the reply by itself.
  await studio.preview("points-500");
  await studio.confirm();
  expect(studio.purchase()).toMatchObject({ phase: "pending", error: UNCONFIRMED });
  // Neither going back nor asking for a new price leaves the pending state. Otherwise the user
  // could pay twice for a purchase that did go through.
  await studio.back();
  await studio.preview("points-500");
  expect(studio.purchase().phase).toBe("pending");

  await studio.check();
  expect(studio.purchase()).toMatchObject({ phase: "completed", receipt: { points: 500 } });
  // The package was paid once, although its price was requested twice.
  expect(await paid()).toBe(2300);
});

test("a purchase that was interrupted by the end of the app is found when the studio opens again", async () => {
  const studio = await openStudio();
  await studio.preview("points-100");
  await breakNext("create", "cut");
  const confirmed = studio.confirm();
  // The studio is closed only once the token is in storage. Closing earlier could leave nothing
  // for the next start to find.
  await waitFor(async () => expect(await stored()).toContain("mps_"));
  studio.close();
  await confirmed;

  expect(await findAfterRestart()).toMatchObject({ statusToken: expect.stringMatching(/^mps_/) });
  // The new studio settles the purchase while it opens, without a call to `check`.
  const reopened = await openStudio();
  expect(reopened.purchase()).toMatchObject({
    phase: "completed",
    receipt: { points: 100 },
    pending: { what: "100 نقطة" },
  });
  expect(await paid()).toBe(500);
});

test("a receipt is shown again, even after a restart, until the user has closed it", async () => {
  const studio = await openStudio();
  await studio.preview("points-100");
  await studio.confirm();
  // Closed without `back`, so the receipt hasn't been dismissed and its stored entry remains.
  studio.close();
  const reopened = await openStudio();
  expect(reopened.purchase()).toMatchObject({ phase: "completed", receipt: { points: 100 } });
  // `back` is what removes the stored entry. After it the packages are shown, and the payment of
  // 500 stands.
  await reopened.back();
  expect([reopened.purchase().phase, await stored(), await paid()]).toEqual(["form", null, 500]);
});

test("a refused purchase says why, and the packages are shown again unless its outcome is open", async () => {
  const studio = await openStudio();
  await studio.preview("points-2500");
  await studio.confirm();
  expect(studio.purchase()).toMatchObject({
    phase: "form",
    error: expect.stringMatching(/^لم يُنفّذ الشراء\. رصيدك غير كافٍ\./),
  });
  // A settled refusal also clears the storage, or the next purchase would be held up by one that
  // is over.
  expect([await paid(), await stored()]).toEqual([0, null]);

  const open = { success: false, httpStatus: 403, error: "رصيدك غير كافٍ." };
  await studio.preview("points-100");
  // Set after `preview`, since the price request goes through the same method and would take the
  // mocked reply.
  jest.spyOn(API, "musicPoints").mockResolvedValueOnce(open);
  await studio.confirm();
  // The wording is that of the refusal above, but this time the outcome is open. The purchase
  // stays pending, and the error joins the server's reason and the general warning on two lines.
  expect(studio.purchase()).toMatchObject({ phase: "pending", error: `${open.error}\n${UNCONFIRMED}` });
});

test("the status decides about a purchase, whatever the first reply said", async () => {
  const studio = await openStudio();
  await studio.preview("points-100");
  // The purchase itself goes through and only its reply is replaced by a failure. The studio must
  // end with the receipt and no trace of that error.
  await breakNext("create", "reply", { success: false, error: "تعذر التنفيذ." });
  await studio.confirm();
  expect(studio.purchase()).toMatchObject({ phase: "completed", error: "", receipt: { points: 100 } });

  await studio.back();
  await studio.preview("points-250");
  await breakNext("create", "reply", { RC: 2, pending: true });
  await studio.confirm();
  expect(studio.purchase()).toMatchObject({ phase: "pending", error: "" });
  // The state is in capitals on purpose: `purchaseState` turns it into lower case before it is
  // compared.
  await breakNext("status", "reply", { success: true, state: "COMPLETED", points: 250 });
  await studio.check();
  expect(studio.purchase()).toMatchObject({ phase: "completed", receipt: { points: 250 } });
  expect(await paid()).toBe(500 + 1200);
});

test("renewing the access token during a purchase changes neither the dialog nor the purchase", async () => {
  const studio = await openStudio();
  studio.show();
  await studio.preview("points-100");
  // The token expires between the price and the order, so it has to be renewed in the middle of
  // `confirm`. The same studio must finish the purchase with its dialog still open.
  await sandboxControl("expire", { phone: account.phone });
  await studio.confirm();
  expect(studio.purchase()).toMatchObject({ phase: "completed", receipt: { points: 100 } });
  expect(studio.snapshot().open).toBe(true);
  expect(await paid()).toBe(500);
});

test("a purchase that never reached the server is cancelled, and the packages are shown again", async () => {
  const studio = await openStudio();
  studio.show();
  await studio.preview("points-100");
  // One fault stops one attempt. Three are armed because a dropped request may be sent again, and
  // a repeat that got through would buy the package.
  for (let tries = 0; tries < 3; tries += 1) await breakNext("create", "drop");
  await studio.confirm();
  await studio.check();
  expect(studio.purchase()).toMatchObject({ phase: "form", error: expect.stringMatching(/^لم يُنفّذ الشراء/) });
  await waitFor(() => expect(studio.snapshot().catalog?.packages.length).toBeGreaterThan(1));
  expect([await paid(), await stored()]).toEqual([0, null]);
});

test("the status is checked at most every five seconds", async () => {
  // A spy without a mocked value still returns the real time, so the studio opens and buys by the
  // normal clock until the loop below sets it.
  const now = jest.spyOn(Date, "now");
  const studio = await openStudio();
  await studio.preview("points-500");
  await studio.confirm();
  const ask = jest.spyOn(API, "musicPoints").mockResolvedValue({ success: true, state: "processing" });
  const start = Date.now();
  // Finally, the phone's clock is set back.
  for (const seconds of [0, 3, 6, -3600]) {
    now.mockReturnValue(start + seconds * 1000);
    await studio.check();
  }
  // Checks at 0 and 6 seconds ask the server, and the one at 3 seconds is skipped. The last one
  // lies an hour before the previous check and asks too; if only the elapsed time counted, a clock
  // set back would stop the checks for an hour.
  expect(ask.mock.calls.map(([action]) => action)).toEqual(["status", "status", "status"]);
  expect(studio.purchase()).toMatchObject({ phase: "pending", error: "" });
});

test("packages that have changed are loaded again", async () => {
  const studio = await openStudio();
  studio.show();
  await waitFor(() => expect(studio.snapshot().catalog).not.toBeNull());
  const { revision, packages = [] } = studio.snapshot().catalog ?? {};
  const shown = packages.find(({ id }) => id === "points-750");
  // The third argument tells which revision, points and price the user saw, so that a changed
  // package is noticed before it is offered for sale.
  await studio.preview("points-750", null, {
    catalogRevision: revision ?? "",
    catalogPoints: 750,
    catalogPriceYER: shown?.priceYER ?? 0,
  });
  expect(studio.purchase()).toMatchObject({ phase: "form", error: "تغيّرت الباقات. جارٍ تحديثها." });
  await waitFor(() =>
    expect(studio.snapshot()).toMatchObject({ loading: false, catalog: expect.anything() }),
  );
  expect(studio.snapshot().catalog?.revision).not.toBe(revision);
  // The first message announces the update; once the new packages are there, it gives way to one
  // about their new prices.
  await waitFor(() => expect(studio.purchase().error).toMatch(/أسعارها الجديدة/));

  await breakNext("catalog", "html");
  studio.reload();
  await waitFor(() => expect(studio.snapshot().loadError).toMatch(/^تعذّر تحديث/));
  // The fault was used up by the previous load, so this one succeeds and must also clear the
  // error.
  studio.reload();
  await waitFor(() => expect(studio.snapshot()).toMatchObject({ loadError: "", loading: false }));
});

test("an offer can only be confirmed if its purchase can be checked later", async () => {
  const studio = await openStudio();
  const ask = jest.spyOn(API, "musicPoints");
  const offer = {
    success: true,
    state: "preview",
    intentToken: "i",
    statusToken: "mps_1",
    amount: 5,
    points: 1,
  };
  // Each entry breaks one condition of `readPointsPreview`: another request's id, no price, a
  // fraction of a point, no token to confirm with, and a status token without the underscore.
  const changes = [
    { id: "another" },
    { amount: 0 },
    { points: 1.5 },
    { intentToken: "" },
    { statusToken: "mps1" },
  ];
  for (const change of changes) {
    // The request id is created anew for each price, so the reply copies it from the request.
    // `change` is spread last to be able to override it.
    ask.mockImplementationOnce(async (_action, body) => ({
      ...offer,
      id: asRecord(body).requestId,
      ...change,
    }));
    await studio.preview("points-100");
    expect(studio.purchase()).toMatchObject({ phase: "form", error: "تعذّر اعتماد بيانات الباقة." });
  }
});

test("a purchase isn't sent if it can't be stored, and an unreadable stored one blocks new ones", async () => {
  const studio = await openStudio();
  await studio.preview("points-100");
  // The reference must be stored before the order is sent. If that fails, the price stays on
  // screen and nothing is paid.
  jest.spyOn(storage, "setItem").mockRejectedValueOnce(new Error("disk full"));
  await studio.confirm();
  expect(studio.purchase()).toMatchObject({
    phase: "preview",
    error: "تعذّر حفظ مرجع الشراء. لم يُرسل الطلب.",
  });
  expect(await paid()).toBe(0);
  studio.close();

  // An entry that exists but can't be read isn't treated as absent, because it may belong to a
  // purchase that is still open.
  await storage.setItem(pointsStorageKey(getAccountScope(account)), "{}");
  const blocked = await openStudio();
  expect(blocked.purchase().error).toMatch(/تواصل مع الدعم/);
  await blocked.preview("points-100");
  expect(blocked.purchase().phase).toBe("blocked");
});

test("an account that signs in meanwhile doesn't see the purchase", async () => {
  const studio = await openStudio();
  const quoted = studio.preview("points-100");
  await clearAuthSessionAsync();
  await quoted;
  // The price arrives after the sign-out and is discarded, so the state stays as it was when the
  // session ended.
  expect(studio.purchase().phase).toBe("quoting");
});
