/** Null, as the phone's screens don't come from a server. */
export const pageOrigin: string | null = null;
