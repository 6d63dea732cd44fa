import { text } from "../../../lib/text";

/** What is told of an order that the server refused, or whose request it refused: the reason, if there is one, stands first. */
export const withRefusal = (refusal: unknown, advice: string): string =>
  [text(refusal), advice].filter(Boolean).join("\n");
