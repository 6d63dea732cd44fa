/**
 * Marks this run as a failed start, so that a running over-the-air update is not confirmed as healthy.
 * This build runs only the scripts it was installed with, so there is nothing to hold back.
 */
export function recordOtaStartupFailure(): void {}
