/*
 * Drives the real `useAiMusicCoverForm` hook as a screen would: steps are entered, the form is
 * left or opened for another account, and then its values or request payload are compared. The
 * draft outlives an unmounted form, so tests can affect each other, and a new one should take an
 * account scope of its own. To imitate the end of the app, a test waits until the "song" draft is
 * stored, opens another account and then reopens the first.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { createFormDraft } from "../../ai/shared/formDraft";
import { normalizeMusicCoverCatalog } from "../catalog/coverCatalog";
import { useAiMusicCoverForm } from "./useAiMusicCoverForm";

const invalidateQuote = jest.fn();
const CATALOG = normalizeMusicCoverCatalog({ models: ["V6_MINI"] });
const STYLE = {
  version: 1,
  compilerVersion: "music-v6-composition-1",
  style: "oud",
  negativeTags: "rock",
  settings: { model: "V6_MINI", variety: 2, styleWeight: 0.4 },
} as const;
const SAVED = { id: "s1", version: 3, label: "نمطي" };

const openForm = (accountScope = "account:a", catalog: typeof CATALOG | null = null) =>
  renderHook(() => useAiMusicCoverForm({ catalog, invalidateQuote, accountScope }));

/** Runs each step on the form that the previous one has left. */
function enter(form: ReturnType<typeof openForm>, ...steps: ((actions: Actions) => void)[]) {
  // The actions close over the draft and form of one render, so they are read again for each step,
  // after `act` has let the hook render. Kept actions would merge with outdated values.
  for (const step of steps) act(() => step(form.result.current.actions));
  return form.result.current;
}
type Actions = ReturnType<typeof useAiMusicCoverForm>["actions"];

beforeEach(() => invalidateQuote.mockClear());

test("an account finds its draft again, unless another account has used the studio", () => {
  const first = openForm();
  enter(first, (form) => form.changeTitle("يا طير"));
  const { actions } = first.result.current;
  first.unmount();
  // A change that arrives after the screen was left.
  act(() => actions.changeTitle("متأخر"));
  const again = openForm();
  expect(again.result.current.values.title).toBe("يا طير");
  again.unmount();

  // The scope "unbound" doesn't count as another account: passing through it leaves the draft in
  // place, while "account:b" below clears it.
  openForm("unbound").unmount();
  const third = openForm();
  expect(third.result.current.values.title).toBe("يا طير");
  third.unmount();
  openForm("account:b").unmount();
  expect(openForm().result.current.values.title).toBe("");
});

test("typed texts survive the end of the app, and a composition stays one", async () => {
  const song = createFormDraft("account:f", "song");
  enter(
    openForm("account:f"),
    (form) => form.changeStudioOperation("generate"),
    (form) => form.changeTitle("يا طير"),
    (form) => form.changeLyrics("يا ليل"),
  );
  // Earlier versions of the app, which may be restored, read `titleOperation`.
  const stored = { lyrics: "يا ليل", title: "يا طير", titleOperation: "generate" };
  // Storing is asynchronous, so the other account may not be opened before the write has landed.
  await waitFor(async () => expect(await song.read()).toMatchObject(stored));
  // The draft is gone once another account has used the studio.
  openForm("account:g").unmount();
  const reopened = openForm("account:f");
  expect(reopened.result.current.values.lyrics).toBe("");
  await waitFor(() => expect(reopened.result.current.values.lyrics).toBe("يا ليل"));
  expect(reopened.result.current.values).toMatchObject({ studioOperation: "generate", title: "يا طير" });
  // The title was entered for the composition, and `titleOf` ties it to that song, so the cover
  // doesn't show it.
  expect(enter(reopened, (form) => form.changeStudioOperation("cover")).values.title).toBe("");
});

test("after the end of the app, the form waits again for the style that was paid for its description", async () => {
  const song = createFormDraft("account:h", "song");
  // Enters the steps, waits until `stored` has been written, and returns the composition as a
  // newly opened form restores it. The calls share one account, so each continues from what the
  // previous one has stored.
  const reopened = async (stored: object, ...steps: ((actions: Actions) => void)[]) => {
    enter(openForm("account:h"), ...steps);
    await waitFor(async () => expect(await song.read()).toMatchObject(stored));
    // The draft is gone once another account has used the studio.
    openForm("account:g").unmount();
    const form = openForm("account:h");
    // A description that isn't empty is the sign that the stored draft has been loaded.
    await waitFor(() => expect(form.result.current.values.composition.direction).not.toBe(""));
    return form.result.current.values.composition;
  };
  // No step sets `pending`: it comes back as true for order "o1", whose style hasn't been applied.
  // `isRedescribed` is reset after `direction`, because setting the description turns it on.
  const made = await reopened(
    { styleOrderId: "o1" },
    (form) => form.setCompositionField("method", "text"),
    (form) => form.setCompositionField("direction", "عود هادئ"),
    (form) => form.setCompositionField("isRedescribed", false),
    (form) => form.setCompositionField("orderId", "o1"),
    (form) => form.setCompositionField("result", STYLE),
  );
  expect(made).toMatchObject({ method: "text", direction: "عود هادئ", orderId: "o1", pending: true });

  // Also if the agent has looked at the description again since.
  const applied = await reopened(
    { styleOrderId: "", compositionStylePrompt: "oud" },
    (form) => form.setCompositionField("pending", false),
    (form) => form.setCompositionField("result", STYLE),
    (form) => form.applyComposition(STYLE),
  );
  expect(applied).toMatchObject({ method: "manual", orderId: "", pending: false });

  // With no order left, a new description is restored without waiting for a style.
  const another = await reopened({ styleOrderId: "" }, (form) =>
    form.setCompositionField("direction", "ناي حزين"),
  );
  expect(another).toMatchObject({ direction: "ناي حزين", orderId: "", pending: false });
});

test("a cover only gets the title and the length that were entered for its own recording", () => {
  const form = openForm("account:i");
  // The file name is the one difference between these recordings. Their 12 seconds aren't the
  // `duration` of the request, which is the length chosen for the result.
  const recording = (fileName: string) => ({ uri: "", fileName, mimeType: "", fileSize: 1, duration: 12 });
  const sent = (fileName: string) => {
    act(() => form.result.current.changeRecording(recording(fileName)));
    const { title, duration } = form.result.current.requestPayload(recording(fileName));
    return [title, duration];
  };
  const describe = (title: string, seconds: number) =>
    enter(
      form,
      (song) => song.changeTitle(title),
      (song) => song.changeDurationSeconds(seconds),
    );
  // Entered before its recording was picked.
  describe("زفة خالد", 60);
  // What was entered with no recording selected goes to the first one picked. The second gets
  // neither the title nor the 60 seconds, but both stay in the draft for the first.
  expect(sent("خالد.mp3")).toEqual(["زفة خالد", 60]);
  expect(sent("علي.mp3")).toEqual([undefined, undefined]);
  // If the first recording had to be picked again, what was entered for it is back.
  expect(sent("خالد.mp3")).toEqual(["زفة خالد", 60]);

  enter(form, (song) => song.changeStudioOperation("generate"));
  describe("يا طير", 325);
  enter(form, (cover) => cover.changeStudioOperation("cover"));
  // The draft has room for one title and one length. Those of the composition have replaced the
  // cover's, so even the first recording gets nothing now.
  expect(sent("خالد.mp3")).toEqual([undefined, undefined]);
  const { values } = enter(form, (song) => song.changeStudioOperation("generate"));
  expect(values).toMatchObject({ title: "يا طير", durationMode: "custom", duration: "325" });
});

test("recordings of the library with the same name are different songs", () => {
  const form = openForm("account:j");
  // Both tracks share the audio id and the file name, so the order id has to be part of what
  // identifies a song.
  const upload = { kind: "generated", sourceAudioId: "a", fileName: "تسجيل 1.m4a", duration: null } as const;
  act(() => form.result.current.changeRecording({ ...upload, sourceOrderId: "khaled" }));
  expect(enter(form, (song) => song.changeTitle("زفة خالد")).values.title).toBe("زفة خالد");
  act(() => form.result.current.changeRecording({ ...upload, sourceOrderId: "ali" }));
  expect(form.result.current.values.title).toBe("");
});

test("a cover and a composition have separate styles, but share title and lyrics", () => {
  const form = openForm("account:c");
  enter(
    form,
    (cover) => cover.changeStylePrompt("jazz"),
    (cover) => cover.changeWeight("styleWeight", 0.456),
    (cover) => cover.changeLyrics("يا ليل"),
    (cover) => cover.changeStudioOperation("generate"),
  );
  const { values } = enter(form, (song) => song.changeWeight("audioWeight", 0.2));
  expect(values).toMatchObject({ stylePrompt: "", lyrics: "يا ليل", audioWeight: 0.2, styleWeight: null });
  const back = enter(form, (song) => song.changeStudioOperation("cover")).values;
  // The cover's first moved slider also fixed the others at the "balanced" preset, hence 0.7, and
  // 0.456 was rounded to 0.46.
  expect(back).toMatchObject({ stylePrompt: "jazz", audioWeight: 0.7, styleWeight: 0.46 });
  // Four steps, one weight and one switch back: each of these actions drops the quote once.
  expect(invalidateQuote).toHaveBeenCalledTimes(6);
});

test("a composition names its saved style until the style is changed", () => {
  const form = openForm("account:d");
  const applied = enter(
    form,
    (song) => song.changeStudioOperation("generate"),
    (song) => song.applyComposition(STYLE, SAVED),
  );
  expect(applied.values).toMatchObject({ stylePrompt: "oud", variety: 2, model: "V6_MINI" });
  expect(applied.requestPayload(null)).toMatchObject({ styleId: "s1", styleVersion: 3 });

  const changed = enter(form, (song) => song.changeVoice("female"));
  // The voice belongs to the settings of a saved style, so changing it turns the exact reference
  // into an origin.
  expect(changed.requestPayload(null)).toMatchObject({ derivedFrom: { id: "s1", version: 3 } });
  expect(changed.requestPayload(null)).not.toHaveProperty("styleId");

  invalidateQuote.mockClear();
  // The call throws while the new values are still being worked out, before the draft or the quote
  // is touched.
  const unusable = { ...STYLE, style: "" };
  expect(() => form.result.current.actions.applyComposition(unusable)).toThrow("تعذّر اعتماد النمط.");
  expect(form.result.current.values.stylePrompt).toBe("oud");
  expect(invalidateQuote).not.toHaveBeenCalled();
});

test("a described style is marked as that of an earlier description once another one is typed", () => {
  const form = openForm("account:h");
  const describe = (words: string) => (song: Actions) => song.setCompositionField("direction", words);
  const made = enter(
    form,
    describe("أغنية فرح"),
    (song) => song.setCompositionField("isRedescribed", false),
    (song) => song.setCompositionField("result", STYLE),
  );
  expect(made.values.composition).toMatchObject({ result: STYLE, isRedescribed: false });
  expect(enter(form, describe("أغنية حزينة")).values.composition).toMatchObject({ isRedescribed: true });
});

test("a model that is no longer offered is replaced", () => {
  const form = openForm("account:e", CATALOG);
  // `changeModel` stores the name unchecked; the replacement shows in `values`, as this catalogue
  // offers nothing but "V6_MINI".
  expect(enter(form, (cover) => cover.changeModel("V6_WILD")).values.model).toBe("V6_MINI");
});
