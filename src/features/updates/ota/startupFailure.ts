/** If an update hasn't opened the app by then, it hangs. Even the slowest phone needs less time. */
const MAX_START_MS = 20_000;

const startedAt = Date.now();
let isOpen = false;
let failed = false;

/** Marks this run as a failed start, so that the running update is not confirmed as healthy. Never fails. */
export function recordOtaStartupFailure(): void {
  failed = true;
}

export function recordOtaStartup(): void {
  isOpen = true;
}

export const hasOpened = (): boolean => isOpen;

export const hasStartupFailed = (): boolean => failed || (!isOpen && Date.now() - startedAt > MAX_START_MS);
