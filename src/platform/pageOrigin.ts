/** The phone's screens come from no server. */
export const pageOrigin: string | null = null;
