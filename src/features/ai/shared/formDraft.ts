import { isFresh } from "../../../lib/dates";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { readCachedCopy, writeCachedCopy } from "../../../services/stored";

/** For some days a draft fills its form again. Later it would be in the way of the next customer. */
const LIFETIME_MS = 3 * 24 * 60 * 60 * 1000;

export const isDraftRecent = (writtenAt: number, now?: number): boolean =>
  isFresh(writtenAt, LIFETIME_MS, now);

/** What was typed into a form, in case the app ends before it was ordered. */
export function createFormDraft(scope: AccountScope, form: string) {
  const key = `@sarvo_kept_words_v1:${scope}:${form}`;
  const isKept = isPersistentAccountScope(scope);
  let newest: unknown;
  let isWriting = false;

  return {
    /** Returns null without a recent draft. */
    async read(): Promise<unknown> {
      const copy = isKept ? await readCachedCopy(key) : null;
      return copy && isDraftRecent(copy.cachedAt) ? copy.data : null;
    },
    /** Call it for every change. During a write, only the newest draft waits. */
    async keep(draft: unknown): Promise<void> {
      newest = draft;
      if (isWriting || !isKept) return;
      isWriting = true;
      let written: unknown;
      while (written !== newest) {
        written = newest;
        await writeCachedCopy(key, { cachedAt: Date.now(), data: written });
      }
      isWriting = false;
    },
  };
}
