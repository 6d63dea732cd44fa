const RUNNING_KEY = "sarvo-running-update";

/** The id of the JavaScript bundle that came with the page. */
export const EMBEDDED_UPDATE_ID = "00000000-0000-4000-8000-000000000001";

/** The id of the update that this browser pretends to run. */
export function runningUpdateId(): string {
  return localStorage.getItem(RUNNING_KEY) ?? EMBEDDED_UPDATE_ID;
}

export function runUpdate(updateId: string): void {
  localStorage.setItem(RUNNING_KEY, updateId);
  // As on the phone, the app restarts after this function has returned.
  setTimeout(() => location.reload());
}
