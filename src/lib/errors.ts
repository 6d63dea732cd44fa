import { isForUser } from "./text";

/** What an error has to say to the user, else the fallback. */
export function errorText(error: unknown, fallback: string): string {
  return error instanceof Error && isForUser(error.message) ? error.message : fallback;
}
