/*
 * Builds the lyrics assistant's parts around one shared store and joins them into the object that
 * the studio works with. The store comes first, then reading, which quoting, following and placing
 * build on; placing also reports its outcomes through following. The parts meet in the store's
 * snapshot, while the typed wishes are also kept as a form draft that outlasts this object.
 */
import { text } from "../../../../lib/text";
import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import { createFormDraft } from "../../../ai/shared/formDraft";
import type { AssistantQuote } from "../request/assistantQuote";
import { type AssistantStudio, createAssistantStore } from "./assistantStore";
import { createAssistantFollowing } from "./followAssistantOrders";
import type { ReferenceLibrary } from "./orderReference";
import { createAssistantPlacing } from "./placeAssistantOrder";
import { createAssistantQuoting } from "./quoting";
import { createResultReading } from "./reading";
import { createAssistantRestoring } from "./restoring";

/** The assistant of one account, for as long as its studio is mounted. */
export function createMusicAssistant(library: ReferenceLibrary, studio: AssistantStudio) {
  const store = createAssistantStore(library, studio);
  const reading = createResultReading(store);
  const quoting = createAssistantQuoting(store, reading);
  const following = createAssistantFollowing(store, reading.loadResults);
  const { run } = createAssistantPlacing(store, following, reading);
  const restoreUnread = createAssistantRestoring(store, following);

  const draft = createFormDraft(library.scope, "lyric-wishes");
  async function restoreDraft(): Promise<void> {
    const typedInstructions = text(await draft.read());
    // The draft arrives late, so whatever has been typed in the meantime wins over it.
    if (store.isStillHere() && !store.snapshot().typedInstructions) store.update({ typedInstructions });
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    // Returns the closing function at once; the availability check and the draft finish in the
    // background.
    open() {
      const close = store.open();
      void quoting.refreshAvailability({ force: false });
      void restoreDraft();
      return close;
    },
    follow: store.follow,
    ...quoting,
    setQualityTier: (qualityTier: MusicQualityTier) => store.update({ qualityTier }),
    // The form shows the text immediately, without waiting for the draft to be stored.
    setUserInstructions(typedInstructions: string): void {
      store.update({ typedInstructions });
      void draft.keep(typedInstructions);
    },
    run(quote: AssistantQuote): Promise<void> {
      // The next song is another customer's.
      void draft.keep("");
      return run(quote);
    },
    check: following.check,
    checkInBackground: following.checkInBackground,
    restoreUnread,
    ...reading,
    // Must stay below the spread of `reading`, as it replaces that part's own `openPanel`. Once
    // the results are loaded, `recordListed` can settle an order that is still open here but
    // already listed.
    openPanel() {
      const close = reading.openPanel();
      void reading.loadResults().then(following.recordListed);
      return close;
    },
  };
}
