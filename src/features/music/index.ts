/**
 * The music studio: covers of recordings, composed songs, and tools for finished tracks.
 *
 * | question                                                          | folder                                |
 * | ----------------------------------------------------------------- | ------------------------------------- |
 * | What does the server offer and list, and what do its replies say? | `catalog`, `discovery`, `replies`     |
 * | What has the user entered, and can it be ordered?                 | `form`, `composer`, `controls`, `sliders` |
 * | Which recording is used, and how is it uploaded?                  | `source`                              |
 * | Where does the style of a new song come from?                     | `composition`                         |
 * | How is an order described, priced, paid and followed?             | `orders`; for finished tracks `processing` |
 * | How are finished tracks listed, played and saved?                 | `library`, `playback`                 |
 * | How are music points bought?                                      | `points`                              |
 * | Where does a song's title come from?                              | `songTitle.ts`                        |
 */
export { AiMusicCoverScreen } from "./AiMusicCoverScreen";
