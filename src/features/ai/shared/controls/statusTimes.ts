/** How often a studio asks by itself how an order stands. */
export const MUSIC_STATUS_POLL_MS = 10_000;
/** After this time from an order's start the person may ask; it holds for every studio. */
export const MUSIC_MANUAL_CHECK_MS = 60_000;
/** The most times that a studio asks by itself about one order. */
export const MUSIC_FOREGROUND_POLL_LIMIT = 24;
