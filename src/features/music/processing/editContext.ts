/*
 * Fetches the texts a song was made from and merges them into the open request. Loading and
 * merging are separate steps, so the caller can check in between that the same request is still
 * open and merge into its newest state.
 */
import { firstText, text } from "../../../lib/text";
import { asList, asRecord } from "../../../lib/values";
import { API } from "../../../services/api";
import { isDone, replyData } from "../../../services/replies";
import type { MusicProcessingComposer } from "./openRequest";

const LYRICS_LIMIT = 5000;
const STYLE_LIMIT = 1000;
const TITLE_LIMIT = 100;

/** Loads the lyrics, style and title from which the song was made. Unknown ones are empty. */
export async function fetchEditContext(orderId: string) {
  const reply = await API.getAiMusicCoverHistory({ orderId, limit: 1, includeEditingContext: true });
  // A failed reply becomes an empty list, which ends in three empty texts rather than an error.
  const items = isDone(reply) ? asList(replyData(reply).items).map(asRecord) : [];
  // The id is compared although one order was asked for, so another order's lyrics can't slip in.
  const { lyrics, style, title } = asRecord(
    items.find((item) => text(item.orderId) === orderId)?.editContext,
  );
  return { lyrics: text(lyrics), style: text(style), title: text(title) };
}

type EditContext = Awaited<ReturnType<typeof fetchEditContext>>;

/** Keeps what the user has typed while it was loading. */
export function withEditContext(
  opened: MusicProcessingComposer,
  { lyrics, style, title }: EditContext,
): MusicProcessingComposer {
  // `||` lets typed text win, but a field the user has emptied is filled again. The two `missing`
  // flags report what the server knew, even if the user has typed something.
  return {
    ...opened,
    fullLyrics: opened.fullLyrics || lyrics.slice(0, LYRICS_LIMIT),
    tags: opened.tags || style.slice(0, STYLE_LIMIT),
    title: (opened.title || firstText(title, opened.sourceTitle)).slice(0, TITLE_LIMIT),
    editContextLoading: false,
    missingEditLyrics: !lyrics,
    missingEditTags: !style,
  };
}
