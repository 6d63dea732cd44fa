import { isForUser } from "./text";

/** The error's message if it is Arabic, and so meant for the user; else the fallback. */
export function errorText(error: unknown, fallback: string): string {
  return error instanceof Error && isForUser(error.message) ? error.message : fallback;
}
