import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import { type AssistantStudio, createAssistantStore } from "./assistantStore";
import { createFollowing } from "./following";
import { noteOpenedResult } from "./openedResults";
import type { ReferenceLibrary } from "./orderReference";
import { createPlacing } from "./placing";
import { createQuoting } from "./quoting";
import { createReading } from "./reading";

/** The assistant of one account, for as long as its studio stands. */
export function createMusicAssistant(library: ReferenceLibrary, studio: AssistantStudio) {
  const store = createAssistantStore(library, studio);
  const reading = createReading(store);
  const quoting = createQuoting(store, reading);
  const following = createFollowing(store, reading.loadResults);
  const { run } = createPlacing(store, following);

  let lastNoted = "";
  function noteWhatIsRead(): void {
    const { reading: opened, isPanelOpen } = store.snapshot();
    if (!opened || !isPanelOpen || opened.order.orderId === lastNoted) return;
    lastNoted = opened.order.orderId;
    void noteOpenedResult(library.scope, lastNoted);
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      const stopNoting = store.subscribe(noteWhatIsRead);
      void quoting.refreshAvailability({ force: false });
      return () => {
        stopNoting();
        close();
      };
    },
    follow: store.follow,
    ...quoting,
    setQualityTier: (qualityTier: MusicQualityTier) => store.update({ qualityTier }),
    setUserInstructions: (typedInstructions: string) => store.update({ typedInstructions }),
    run,
    check: following.check,
    ...reading,
    openPanel() {
      const close = reading.openPanel();
      void reading.loadResults().then(following.takeListed);
      return close;
    },
  };
}
