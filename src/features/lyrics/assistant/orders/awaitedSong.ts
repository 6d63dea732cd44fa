import { createStore } from "../../../../lib/store";
import type { AccountScope } from "../../../../services/session/accountScope";
import { type AssistantOrder, isSameSong } from "../../engine";
import type { AssistantInput } from "../request/assistantInput";

/*
 * The song whose better lyrics were just paid for: ordered before they come, it would be sung with the old ones. Kept by
 * account, as the form outlives the studio, too.
 */

export interface AwaitedSong {
  orderId: string;
  lyrics: string;
}

/** No song is held back longer, whatever becomes of its order. */
const LONGEST_WAIT_MS = 180_000;

export const awaitedSongs = createStore<Readonly<Record<AccountScope, AwaitedSong | null>>>({});

export function awaitLyrics(scope: AccountScope, song: AwaitedSong): void {
  awaitedSongs.update({ [scope]: song });
  setTimeout(() => stopAwaiting(scope, song.orderId), LONGEST_WAIT_MS);
}

export function stopAwaiting(scope: AccountScope, orderId: string): void {
  if (awaitedSongs.snapshot()[scope]?.orderId === orderId) awaitedSongs.update({ [scope]: null });
}

/** `order` is the one that the studio shows: its end is the end of the waiting. */
export const isAwaited = (
  song: AwaitedSong | null | undefined,
  order: Pick<AssistantOrder, "orderId" | "status"> | null,
  { lyrics, mode }: Pick<AssistantInput, "lyrics" | "mode">,
): boolean =>
  mode === "vocal" &&
  song?.orderId === order?.orderId &&
  order?.status === "processing" &&
  isSameSong(song?.lyrics, lyrics);
