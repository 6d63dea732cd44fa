import { isFresh } from "../../../lib/dates";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { readCachedCopy, writeCachedCopy } from "../../../services/stored";

/** Words that were typed for a customer come back by themselves for some days; later they are in the way of the next. */
const LIFETIME_MS = 3 * 24 * 60 * 60 * 1000;

export const doWordsComeBack = (writtenAt: number): boolean => isFresh(writtenAt, LIFETIME_MS);

/** What was typed into a form, for when the app ends before it was ordered. */
export function createKeptWords(scope: AccountScope, form: string) {
  const key = `@sarvo_kept_words_v1:${scope}:${form}`;
  const isKept = isPersistentAccountScope(scope);
  let newest: unknown;
  let isWriting = false;

  return {
    /** Null when there is nothing, or nothing of these days. */
    async read(): Promise<unknown> {
      const copy = isKept ? await readCachedCopy(key) : null;
      return copy && doWordsComeBack(copy.cachedAt) ? copy.data : null;
    },
    /** For every change: while one is being written, only the newest waits. */
    async keep(words: unknown): Promise<void> {
      newest = words;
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
