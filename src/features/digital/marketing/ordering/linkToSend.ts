import { visibleText, withoutPastedSpaces } from "../../../../lib/text";

/** Apps share links together with words, which would become part of the link if their spaces were removed. */
const HAS_WORDS = /\s(https?:|\p{L}+\s|[\u0621-\u064A])/u;

/** The link, or the name of a page, as the agent sees it. A pasted one may be wrapped or have invisible marks. */
export function linkToSend(entered: string): string {
  const written = visibleText(entered);
  return HAS_WORDS.test(written) ? written : withoutPastedSpaces(written);
}
