import { createOwnedStore, useOwnedStore } from "../../../frame/ownedStore";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { firstDraft, type MusicCoverDraft } from "./musicDraft";

/** Of the account that used the studio last. In memory only, so that it ends with the app. */
let held: { owner: AccountScope; draft: MusicCoverDraft } | null = null;

/** What the account has entered, also when it left the studio in between. */
export function useMusicCoverDraft(owner: AccountScope) {
  const [values, { change }] = useOwnedStore(owner, () => createMusicCoverDraft(owner));
  return { values, change };
}

function createMusicCoverDraft(owner: AccountScope) {
  const isKept = isPersistentAccountScope(owner);
  const draft = held?.owner === owner ? held.draft : firstDraft();
  const store = createOwnedStore(draft);
  let hasEnded = false;
  if (isKept) held = { owner, draft };

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open() {
      hasEnded = false;
      return () => {
        hasEnded = true;
      };
    },
    /** What comes after the studio was left, from work that took longer, is dropped. */
    change(changes: Partial<MusicCoverDraft>): void {
      const current: Partial<MusicCoverDraft> = store.snapshot();
      const fields = Object.keys(changes) as (keyof MusicCoverDraft)[];
      if (hasEnded || fields.every((field) => Object.is(current[field], changes[field]))) return;
      store.update(changes);
      if (isKept) held = { owner, draft: store.snapshot() };
    },
  };
}
