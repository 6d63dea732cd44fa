let failed = false;

/** Marks this run as a failed start, so that the running update is not confirmed as healthy. Never fails. */
export function recordOtaStartupFailure(): void {
  failed = true;
}

export const hasStartupFailed = (): boolean => failed;
