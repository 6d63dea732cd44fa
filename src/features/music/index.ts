/**
 * The music studio: covers of recordings, composed songs, and what can be made of finished tracks.
 *
 * | question                                                          | folder                                |
 * | ----------------------------------------------------------------- | ------------------------------------- |
 * | What does the server offer and list, and what do its replies say? | `catalog`, `discovery`, `replies`     |
 * | What has the person entered, and can it be ordered?               | `form`, `composer`, `controls`, `sliders` |
 * | Which recording does it start from, and how does that get there?  | `source`                              |
 * | Where does the style of a new song come from?                     | `composition`                         |
 * | How is an order priced, paid and followed to its end?             | `orders`; for finished tracks `processing` |
 * | What was made, and how is it heard and kept?                      | `library`, `playback`                 |
 * | How are music points bought?                                      | `points`                              |
 */
export { AiMusicCoverScreen } from "./AiMusicCoverScreen";
