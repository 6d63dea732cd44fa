import { text } from "../../../lib/text";

/** What is told of an order whose outcome is open: why the server refused its request, if it did, stands first. */
export const withRefusal = (refusal: unknown, advice: string): string =>
  [text(refusal), advice].filter(Boolean).join("\n");
