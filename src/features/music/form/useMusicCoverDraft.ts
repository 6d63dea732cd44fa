import { createOwnedStore, useOwnedStore } from "../../../frame/ownedStore";
import { asRecord } from "../../../lib/values";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { createFormDraft } from "../../ai/shared/formDraft";
import type { MusicSourceAudio } from "../source/musicSource";
import { firstDraft, type MusicCoverDraft } from "./musicDraft";
import { COMPOSITION, withRecording } from "./songInForm";

/** The draft of the account that used the studio last. */
let held: { owner: AccountScope; draft: MusicCoverDraft } | null = null;

/** Typed texts are stored, so that they survive the end of the app. */
const TYPED_FIELDS = [
  "title",
  "lyrics",
  "stylePrompt",
  "negativeTags",
  "compositionDirection",
  "compositionStylePrompt",
  "compositionNegativeTags",
] as const satisfies readonly (keyof MusicCoverDraft)[];

/** Everything that the account has entered. It is kept when the studio is closed. */
export function useMusicCoverDraft(owner: AccountScope) {
  const [values, { change, changeRecording }] = useOwnedStore(owner, () => createMusicCoverDraft(owner));
  return { values, change, changeRecording };
}

function createMusicCoverDraft(owner: AccountScope) {
  const isKept = isPersistentAccountScope(owner);
  const words = createFormDraft(owner, "song");
  const known = held?.owner === owner ? held.draft : null;
  // The source recording is dropped when the studio closes.
  const draft = { ...(known ?? firstDraft()), recording: "" };
  const store = createOwnedStore(draft);
  let hasEnded = false;
  if (isKept) held = { owner, draft };

  async function bringBackWords(): Promise<void> {
    const stored = asRecord(await words.read());
    if (hasEnded) return;
    const entered = store.snapshot();
    const missing = TYPED_FIELDS.filter((field) => !entered[field] && typeof stored[field] === "string");
    update({
      ...Object.fromEntries(missing.map((field) => [field, stored[field]])),
      ...(missing.includes("title") && {
        // Old drafts have "cover", which no recording is called, or nothing.
        titleOf: typeof stored.titleOperation === "string" ? stored.titleOperation : COMPOSITION,
      }),
      // Otherwise better lyrics that were ordered for a composition would seem to be for other settings.
      ...(entered.studioOperation === "cover" &&
        stored.studioOperation === COMPOSITION && { studioOperation: COMPOSITION }),
      ...(missing.includes("compositionDirection") && awaitedStyle(stored.styleOrderId)),
    });
  }

  function update(changes: Partial<MusicCoverDraft>): void {
    store.update(changes);
    if (isKept) held = { owner, draft: store.snapshot() };
  }

  /** Changes that arrive after the studio was left are dropped. */
  function change(changes: Partial<MusicCoverDraft>): void {
    const current: Partial<MusicCoverDraft> = store.snapshot();
    const fields = Object.keys(changes) as (keyof MusicCoverDraft)[];
    if (hasEnded || fields.every((field) => Object.is(current[field], changes[field]))) return;
    update(changes);
    const entered = store.snapshot();
    void words.keep({
      ...Object.fromEntries(TYPED_FIELDS.map((field) => [field, entered[field]])),
      studioOperation: entered.studioOperation,
      // Earlier versions of the app look for "generate" under this name.
      titleOperation: entered.titleOf,
      styleOrderId: styleOrderOf(entered),
    });
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open() {
      hasEnded = false;
      if (!known) void bringBackWords();
      return () => {
        hasEnded = true;
      };
    },
    change,
    changeRecording: (audio: MusicSourceAudio | null) => change(withRecording(store.snapshot(), audio)),
  };
}

/** The order that has paid for the style of the description in the form, until that style is applied. */
const styleOrderOf = (draft: MusicCoverDraft): string =>
  draft.compositionMethod === "text" &&
  !draft.compositionRedescribed &&
  (draft.compositionOrderPending || (draft.compositionResult && !draft.compositionResultApplied))
    ? draft.compositionOrderId
    : "";

/** The form waits for the order again, so its panel gets the style from the server. */
const awaitedStyle = (orderId: unknown): Partial<MusicCoverDraft> =>
  typeof orderId === "string" && orderId !== ""
    ? { compositionMethod: "text", compositionOrderId: orderId, compositionOrderPending: true }
    : {};
