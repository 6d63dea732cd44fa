/*
 * Runs the composition service against the sandbox server, from asking a price to paying,
 * following and applying an order, and then the style library. `openPanel` joins the service to a
 * small form whose values live in a closure, and each change to them is passed on through
 * `setInputs`, as the service reads its inputs from there. Tests that need a fault plant it with
 * `breakNext` before the action that should meet it. Besides the visible state, many tests compare
 * the amount paid, which shows whether an order was charged twice or not at all.
 */
import { fireEvent, screen, waitFor } from "@testing-library/react";
import { asRecord } from "../../../../lib/values";
import { pressInAlert } from "../../../../platform/testing/pressInAlert";
import { API } from "../../../../services/api";
import * as serverClock from "../../../../services/serverClock";
import { getAccountScope } from "../../../../services/session/accountScope";
import { sandboxControl } from "../../../../services/testing/sandbox";
import { signInBeforeEach } from "../../../../services/testing/signInBeforeEach";
import type { CompositionFormActions, CompositionFormValues } from "../compositionForm";
import { compositionRecipe, type CompositionSnapshot } from "../compositionRecipe";
import type { CompositionInputs } from "./compositionState";
import { createMusicComposition } from "./musicComposition";
import { selectedStyleOf } from "./selectedStyle";

/** Uses the sandbox server, where tags in the description choose the outcome (sandbox/ai/outcomeTags.ts). */

const PRICE = 50;

/**
 * The balance covers 200 orders at 50 each, so no test here fails for lack of money.
 */
const { account, closeAfterTest, paid } = signInBeforeEach({ balance: 10_000 });

/**
 * The smallest snapshot that the tests need; only the words of the style vary.
 */
const style = (words: string): CompositionSnapshot => ({
  version: 1,
  compilerVersion: "music-v6-composition-1",
  style: words,
  negativeTags: "",
});

/** The panel, with a double of the studio's form. */
function openPanel(first: Partial<CompositionFormValues> = {}) {
  // Replaced as a whole on every change, so a test must call `form()` again to see new values.
  // `first` comes last and overrides the defaults.
  let values: CompositionFormValues = {
    method: "text",
    direction: "",
    isRedescribed: false,
    isResultApplied: false,
    preferences: {},
    result: null,
    pending: false,
    orderId: "",
    diagnostic: null,
    styleId: "",
    styleVersion: null,
    origin: null,
    customized: false,
    currentSnapshot: style(""),
    isDefault: true,
    ...first,
  };
  const actions: CompositionFormActions = {
    setCompositionField: (field, value) => change({ [field]: value }),
    resetComposition: () => undefined,
    applyComposition(snapshot) {
      // Called only because it throws for a snapshot that can't be used. It has to run before
      // `change`, or the form would already hold the bad style when the error is raised.
      compositionRecipe(snapshot);
      change({ currentSnapshot: snapshot, result: snapshot });
    },
  };
  // Builds a new object on each call, since `values` is reassigned and an older object would keep
  // the previous form.
  const inputs = (): CompositionInputs => ({
    values,
    actions,
    paymentMethod: "wallet",
    qualityTier: "economy",
    mode: "vocal",
  });
  const scope = getAccountScope(account);
  const panel = createMusicComposition(scope, `${scope}:region:south`, inputs());
  // Updates the form first and then tells the service, which compares the new inputs with its last
  // ones to decide whether a price is still valid.
  function change(changed: Partial<CompositionFormValues>): void {
    values = { ...values, ...changed };
    panel.setInputs(inputs());
  }
  closeAfterTest(panel.open());
  return {
    ...panel,
    change,
    // A function rather than a value, so that it returns the form as it is now.
    form: () => values,
    labels: () => (panel.snapshot().styles ?? []).map(({ label }) => label),
    async order(direction: string) {
      change({ direction });
      await panel.quoteUnderstanding();
      // Two confirmations at once stand for a double press. Tests that expect `PRICE` afterwards
      // thereby also check that just one of them was charged.
      await Promise.all([panel.confirmUnderstanding(), panel.confirmUnderstanding()]);
    },
  };
}

/**
 * Plants a fault for the next `times` requests of one action, limited to this account's phone
 * number. The kind "drop" stands for a lost request or reply, and "reply" answers with the given
 * `reply` instead.
 */
const breakNext = (action: string, kind: string, times = 1, reply = {}) =>
  sandboxControl("fault", {
    path: `/api/music/composition/${action}`,
    kind,
    phone: account.phone,
    times,
    reply,
  });

describe("a described style", () => {
  test("is paid once at the confirmed price, and can be applied", async () => {
    const panel = openPanel();
    await panel.order("أغنية لمحل");
    expect(panel.snapshot()).toMatchObject({
      quote: null,
      error: "",
      notice: expect.stringMatching(/^الوصف جاهز/),
    });
    expect(panel.form()).toMatchObject({
      pending: false,
      result: { summaryAr: expect.stringMatching(/أغنية لمحل/) },
    });
    // One charge of 50, although `order` confirmed twice.
    expect(await paid()).toBe(PRICE);

    // Finishing the order only stores the result. The style becomes the current one, and the
    // method changes to "manual", when it is applied.
    const { result } = panel.form();
    if (result) panel.apply(result);
    expect(panel.form()).toMatchObject({ method: "manual", currentSnapshot: result });
  });

  test("has a price that is only valid for its description, and until it expires", async () => {
    const panel = openPanel({ direction: "أغنية" });
    // Not awaited on purpose: the description has to change while the price is still on its way.
    // The reply then belongs to the old description and must not become the quote.
    const quoted = panel.quoteUnderstanding();
    panel.change({ direction: "أغنية أخرى" });
    await quoted;
    expect(panel.snapshot().quote).toBeNull();

    await panel.quoteUnderstanding();
    expect(panel.snapshot().quote).toMatchObject({ price: String(PRICE) });
    // Moves the server's time forward by 3,600,000 ms, one hour, which is past the expiry of the
    // price.
    const serverNow = jest.spyOn(serverClock, "serverNow").mockReturnValue(Date.now() + 3_600_000);
    await panel.confirmUnderstanding();
    expect(panel.snapshot()).toMatchObject({ quote: null, error: "حدّث سعر المعالجة أولًا." });
    // An expired price must be refused before anything is charged.
    expect(await paid()).toBe(0);

    serverNow.mockRestore();
    // The phone's clock is an hour fast.
    jest.spyOn(Date, "now").mockReturnValue(Date.now() + 3_600_000);
    // With the server's time restored, the new price has to be accepted even though `Date.now` is
    // an hour ahead.
    await panel.quoteUnderstanding();
    await panel.confirmUnderstanding();
    expect(panel.snapshot()).toMatchObject({ quote: null, error: "" });
    expect(await paid()).toBe(PRICE);
  });

  test.each([{ price: undefined }, { price: 0 }, { quoteId: "" }, { orderId: undefined }])(
    "is not offered with %j",
    async (missing) => {
      const panel = openPanel({ direction: "أغنية" });
      // A complete offer in which each case spoils one field, as the later spread wins. With {
      // price: 0 }, for instance, the id fields stay valid and the price alone must cause the
      // rejection.
      const data = { quoteId: "q", orderId: "o", price: 50, ...missing };
      jest.spyOn(API, "musicComposition").mockResolvedValueOnce({ success: true, data });
      await panel.quoteUnderstanding();
      expect(panel.snapshot()).toMatchObject({ quote: null, error: expect.stringMatching(/السعر/) });
    },
  );

  test("is found automatically after a lost reply, and isn't paid again", async () => {
    const panel = openPanel();
    // The tag makes the server lose its reply to the order. No check is broken here, so the
    // service can find the result by itself.
    await panel.order("أغنية #lost");
    expect(panel.snapshot()).toMatchObject({ error: "", notice: "النتيجة جاهزة للمراجعة." });
    expect(panel.form()).toMatchObject({ pending: false, result: { version: 1 } });
    expect(await paid()).toBe(PRICE);
  });

  test("whose reply was lost can be resumed by the next order, and isn't shown as the style of another description", async () => {
    const panel = openPanel();
    // Breaks the checks that would otherwise find the result at once, as in the test above, so the
    // order stays pending.
    await breakNext("check", "drop", 3);
    await panel.order("أغنية #lost");
    expect(panel.form().pending).toBe(true);
    expect(panel.snapshot().error).toMatch(/تعذّر تأكيد النتيجة/);
    // A second panel that starts from the pending form checks the order on opening, without any
    // call from the test.
    const reopened = openPanel(panel.form());
    await waitFor(() => expect(reopened.snapshot().error).toMatch(/تعذّر تأكيد النتيجة/));

    // Ends the waiting in the panel, but the unconfirmed order isn't forgotten: the next
    // confirmation asks about it.
    panel.stopWaiting();
    panel.change({ direction: "إعلان لمطعم" });
    await panel.quoteUnderstanding();
    // Can't be awaited yet, because it waits for the answer to the alert that is pressed next.
    const confirmed = panel.confirmUnderstanding();
    const question = await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
    expect(question).toContain("توجيه موسيقي «أغنية #lost»");
    await confirmed;
    // The new description stays in the form while the result belongs to the earlier one.
    // `isRedescribed` marks that mismatch.
    expect(panel.form()).toMatchObject({
      direction: "إعلان لمطعم",
      pending: false,
      result: { summaryAr: expect.stringMatching(/أغنية/) },
      isRedescribed: true,
    });
    // Still one charge: continuing the earlier order means that the new one isn't placed.
    expect(await paid()).toBe(PRICE);
  });

  test("that was opened from the list of earlier ones isn't asked about by the next order", async () => {
    const panel = openPanel();
    await breakNext("check", "drop", 3);
    await panel.order("أغنية #lost");
    panel.stopWaiting();
    await panel.loadBriefs();
    // The list is null until it is loaded, hence the fallback to an empty one.
    const [brief] = panel.snapshot().briefs ?? [];
    if (brief) panel.applyBrief(brief);

    panel.change({ method: "text" });
    // No alert is pressed here. If the service did ask about the earlier order, this call would
    // wait for an answer.
    await panel.order("أغنية");
    // Two separate orders at 50 each, so 100 in total.
    expect(await paid()).toBe(2 * PRICE);
  });

  // Three replies that don't settle the order: a status in capitals, no status at all, and a
  // refusal because the price was already used. The last may mean that the order went through
  // earlier, so it must not simply count as failed.
  test.each([
    { success: true, data: { status: "PENDING" } },
    { success: true, data: {} },
    { success: false, error: "استُخدم هذا السعر من قبل." },
  ])("that is pending after the reply %j is followed, not ordered again", async (reply) => {
    const panel = openPanel();
    await breakNext("create", "reply", 1, reply);
    // A refusal is checked at once.
    if (!reply.success) await breakNext("check", "reply", 1, { success: true, data: { status: "pending" } });
    await panel.order("أغنية");
    expect(panel.snapshot()).toMatchObject({
      error: "",
      notice: expect.stringMatching(/^الطلب قيد المتابعة/),
    });
    expect(panel.form().pending).toBe(true);

    panel.stopWaiting();
    // The description is unchanged, so the result found through the alert does match it, and
    // `isRedescribed` is expected to be false below.
    await panel.quoteUnderstanding();
    const confirmed = panel.confirmUnderstanding();
    await pressInAlert("طلب سابق لم تتأكد نتيجته", "متابعة السابق");
    await confirmed;
    expect(panel.form()).toMatchObject({ pending: false, result: { version: 1 }, isRedescribed: false });
    expect(await paid()).toBe(PRICE);
  });

  test("a background check that gets no reply blocks nothing", async () => {
    // Kept before the method is replaced, so that other actions still reach the sandbox without
    // calling the mock again.
    const { musicComposition } = API;
    // Resolves as soon as a check is sent, while the check itself never gets a reply. Each call
    // installs a new mock with its own promise.
    const untilCheck = () =>
      new Promise<void>((resolve) => {
        jest.spyOn(API, "musicComposition").mockImplementation((action, body) => {
          if (action !== "check") return musicComposition(action, body);
          resolve();
          return new Promise(() => undefined);
        });
      });
    // Must be set up before the panel opens, as opening it with a pending order sends the check.
    let isChecking = untilCheck();
    const panel = openPanel({ pending: true, orderId: "composition_1" });
    await isChecking;
    // The check is still unanswered at this point, yet the panel must accept other actions.
    expect(panel.snapshot().busy).toBe(false);
    panel.stopWaiting();

    isChecking = untilCheck();
    // From here the test controls the clock. `nextTick` and `queueMicrotask` stay real, so that
    // promises and other pending work can still proceed.
    jest.useFakeTimers({ doNotFake: ["nextTick", "queueMicrotask"] });
    const ordered = panel.order("أغنية #lost");
    // The clock may move only after the check has started, or its time limit would not be running
    // yet.
    await isChecking;
    // Skips five seconds, after which the order has to stop waiting for the check and report that
    // the outcome is unknown.
    await jest.advanceTimersByTimeAsync(5000);
    await ordered;
    jest.useRealTimers();
    expect(panel.snapshot()).toMatchObject({
      busy: false,
      error: expect.stringMatching(/تعذّر تأكيد النتيجة/),
    });
  });

  // In both cases the order surely wasn't charged, so the form must be free for a new one. Only
  // the second needs a planted fault; in the first, the tag in the description causes the refusal.
  test.each([
    ["refused", "أغنية #refuse", async () => undefined],
    ["lost before it reached the server", "أغنية", () => breakNext("create", "drop", 3)],
  ])("that was %s doesn't stay pending", async (_name, direction, prepare) => {
    const panel = openPanel();
    await prepare();
    await panel.order(direction);
    expect(panel.snapshot().error).not.toBe("");
    expect(panel.form()).toMatchObject({ pending: false, orderId: "" });
    expect(await paid()).toBe(0);
  });

  test("that was finished while the panel was closed is shown when it is opened again", async () => {
    const panel = openPanel();
    await panel.order("أغنية #slow");
    const { orderId } = panel.form();
    // These checks go straight to the API and bypass the panel, so its form still says pending
    // until `open` looks again.
    for (let checks = 0; checks < 2; checks += 1) await API.musicComposition("check", { orderId });
    panel.open();
    await waitFor(() => expect(panel.form()).toMatchObject({ pending: false, result: { version: 1 } }));
  });

  test("that takes long can be checked, and is listed among the earlier ones", async () => {
    const panel = openPanel();
    await panel.order("أغنية #slow");
    const { orderId } = panel.form();
    expect(panel.form()).toMatchObject({ pending: true, diagnostic: { orderId } });
    await panel.loadBriefs();
    expect(panel.snapshot().briefs).toMatchObject([{ orderId, status: "pending" }]);

    // The sandbox needs several checks before a slow order is done, so one would not be enough.
    for (let checks = 0; checks < 3; checks += 1) await panel.check();
    expect(panel.form()).toMatchObject({ pending: false, diagnostic: null, result: { version: 1 } });
    // The list isn't loaded again in between: the check itself has to update the entry from
    // "pending" to "completed".
    expect(panel.snapshot().briefs).toMatchObject([{ orderId, status: "completed" }]);
  });
});

describe("the styles", () => {
  test("are marked, saved and deleted on the phone", async () => {
    const panel = openPanel({ method: "manual", currentSnapshot: style("oud") });
    await panel.loadStyles("all");
    const [template] = panel.snapshot().styles ?? [];
    if (template) await panel.toggleFavorite(template);
    expect(panel.snapshot().styles?.[0]).toMatchObject({ favorite: true });
    // A name of only spaces isn't saved, and the caller learns it from the result rather than from
    // an exception.
    expect(await panel.saveStyle("  ")).toBe(false);
    expect(await panel.saveStyle("نمطي")).toBe(true);

    await panel.loadStyles("saved");
    expect(panel.labels()).toEqual(["نمطي"]);
    // Saving also selects the new style in the form, which is how it can be found here.
    const own = selectedStyleOf(panel.form(), panel.snapshot().styles ?? []);
    expect(own).toMatchObject({ scope: "local", label: "نمطي" });
    // Started without awaiting, since deletion waits for the user to press the confirmation below.
    const deleted = own?.scope && panel.deleteStyle(own);
    fireEvent.click(await screen.findByText("حذف"));
    await deleted;
    expect(panel.labels()).toEqual([]);

    await panel.loadStyles("favorites");
    const [marked] = panel.snapshot().styles ?? [];
    // The mark was set in another tab, so this shows that it was kept and not just drawn.
    expect(marked?.label).toBe(template?.label);
    if (marked) await panel.toggleFavorite(marked);
    // Removing the mark must take the style out of the favourites at once, without another load.
    expect(panel.labels()).toEqual([]);
  });

  test("of the old server library are copied to the phone, as many as there is room for", async () => {
    await sandboxControl("old-styles", { phone: account.phone });
    const panel = openPanel();
    await panel.loadStyles("saved");
    // The copy may still be running when `loadStyles` returns, so the test waits for the labels.
    // The phone takes 50 of the 120 styles.
    await waitFor(() => expect(panel.labels()).toHaveLength(50));
    // The server's library still has all 120, so copying deletes nothing there, not even the 50
    // that were taken.
    expect(
      asRecord((await API.musicComposition("export-library", { ownerUniqueId: account.unique_id })).data)
        .items,
    ).toHaveLength(120);
  });

  test("are changed by the voice preferences, unless the user has edited them meanwhile", async () => {
    const panel = openPanel({
      method: "manual",
      currentSnapshot: style("oud"),
      preferences: { lead: "duet" },
    });
    // Starts from "oud" and isn't awaited, so the edit on the next line comes before the reply.
    const late = panel.applyPreferences();
    panel.change({ currentSnapshot: style("oud, violin") });
    await late;
    // The user's edit wins over the late reply, which was made for the older words.
    expect(panel.form().currentSnapshot.style).toBe("oud, violin");
    expect(panel.snapshot().error).toMatch(/^تغيّر النمط/);

    // Nothing changes in the meantime this time, so the same preferences are applied.
    await panel.applyPreferences();
    expect(panel.form().currentSnapshot.style).toContain("duet lead");
  });

  test("that can't be used leave the form unchanged", () => {
    const panel = openPanel();
    // The settings make `compositionRecipe` throw inside `applyComposition`. The error has to end
    // up in the store, and neither the method nor the snapshot may change.
    panel.apply({ ...style("oud"), settings: { model: "V1" } });
    expect(panel.form()).toMatchObject({ method: "text", currentSnapshot: { style: "" } });
    expect(panel.snapshot().error).toBe("إعدادات النمط غير صالحة.");
  });
});
