import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import { type AssistantStudio, createAssistantStore } from "./assistantStore";
import { createFollowing } from "./following";
import type { ReferenceLibrary } from "./orderReference";
import { createPlacing } from "./placing";
import { createQuoting } from "./quoting";
import { createReading } from "./reading";

/** The assistant of one account, for as long as its studio stands. */
export function createMusicAssistant(library: ReferenceLibrary, studio: AssistantStudio) {
  const store = createAssistantStore(library, studio);
  const quoting = createQuoting(store);
  const reading = createReading(store);
  const following = createFollowing(store, reading.loadResults);
  const { run } = createPlacing(store, following);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open() {
      const close = store.open();
      void quoting.refreshAvailability({ force: false });
      return close;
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
