import { storage } from "../../../platform/storage";
import type { AccountScope } from "../../../services/session/accountScope";

/*
 * An order whose recording was being sent when the studio or the app was left. It never goes out, and whoever comes back
 * is to know that.
 */

const keyOf = (scope: AccountScope) => `@sarvo_music_unsent_v1:${scope}`;

/** Stands until the order goes out, or until somebody has been told. */
export async function noteUnsentOrder(scope: AccountScope): Promise<void> {
  await storage.setItem(keyOf(scope), "1").catch(() => undefined);
}

/** Whether there was one. It is told once. */
export async function takeUnsentOrder(scope: AccountScope): Promise<boolean> {
  const noted = await storage.getItem(keyOf(scope)).catch(() => null);
  if (noted) await storage.removeItem(keyOf(scope)).catch(() => undefined);
  return Boolean(noted);
}
