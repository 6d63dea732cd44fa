/**
 * The paid lyric assistant of the music studio: its price, its orders, and its results, which can always be read again.
 *
 * | question                                                           | folder     |
 * | ------------------------------------------------------------------ | ---------- |
 * | What does the assistant offer, and what goes into a price?         | `request`  |
 * | How is an order sent and followed, and its result used?            | `orders`   |
 * | What does the sheet show?                                          | `panel`    |
 * | How is a result read, compared and copied?                         | `review`   |
 */
export { AiMusicAssistantPanel } from "./panel/AiMusicAssistantPanel";
export { type MusicAssistant, useAiMusicAssistant } from "./useAiMusicAssistant";
