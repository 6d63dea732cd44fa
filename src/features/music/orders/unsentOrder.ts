import { storage } from "../../../platform/storage";
import type { AccountScope } from "../../../services/session/accountScope";

/*
 * An order that was given up because the studio or the app was closed while its recording was being uploaded. It is
 * never sent, and the agent is told so at the next opening.
 */

const keyOf = (scope: AccountScope) => `@sarvo_music_unsent_v1:${scope}`;

/** Noted until the order is sent, or until the agent has been told. */
export async function noteUnsentOrder(scope: AccountScope): Promise<void> {
  await storage.setItem(keyOf(scope), "1").catch(() => undefined);
}

/** Resolves to true if there was one, and deletes the note. */
export async function takeUnsentOrder(scope: AccountScope): Promise<boolean> {
  const noted = await storage.getItem(keyOf(scope)).catch(() => null);
  if (noted) await storage.removeItem(keyOf(scope)).catch(() => undefined);
  return Boolean(noted);
}
