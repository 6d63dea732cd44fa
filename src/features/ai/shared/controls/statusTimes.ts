/** The interval of a studio's automatic status checks. */
export const MUSIC_STATUS_POLL_MS = 10_000;
/** The user can check an order this long after its start, in every studio. */
export const MUSIC_MANUAL_CHECK_MS = 60_000;
/** The maximum number of automatic status checks per order. */
export const MUSIC_FOREGROUND_POLL_LIMIT = 24;
