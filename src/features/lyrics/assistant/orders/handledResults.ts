import { serialByKey } from "../../../../lib/serialQueue";
import { asList } from "../../../../lib/values";
import type { AccountScope } from "../../../../services/session/accountScope";
import { readJson, writeJson } from "../../../../services/stored";

/*
 * The results that were applied or closed on this phone. Until then, a paid result is shown again instead of a new price for
 * the same lyrics: the agent may have left before using it, or another phone may have ordered it.
 */

/** More than the server lists. */
const MAX_STORED = 50;

const keyOf = (scope: AccountScope) => `@sarvo_music_assistant_opened_v1:${scope}`;

const stored = async (scope: AccountScope) => asList(await readJson(keyOf(scope)));

/** Returns the ids of these results' orders, after any running write. */
export const handledResults = (scope: AccountScope): Promise<readonly unknown[]> =>
  serialByKey(keyOf(scope), () => stored(scope));

export function noteHandledResult(scope: AccountScope, orderId: string): Promise<void> {
  return serialByKey(keyOf(scope), async () => {
    const others = (await stored(scope)).filter((id) => id !== orderId);
    await writeJson(keyOf(scope), [orderId, ...others].slice(0, MAX_STORED)).catch(() => undefined);
  });
}
