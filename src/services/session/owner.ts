import { getAuthSessionEpoch, getAuthSessionOwnerEpoch } from "./secureSession";

/**
 * For work that waits: `isCurrent` returns false after another sign-in or a sign-out, so that a late result can be
 * dropped. A token renewal doesn't count.
 */
export function captureOwner(): { isCurrent(): boolean } {
  const epoch = getAuthSessionOwnerEpoch();
  return { isCurrent: () => epoch === getAuthSessionOwnerEpoch() };
}

/** The same for work that depends on the tokens: after a renewal, `isCurrent` is false, too. */
export function captureSession(): { isCurrent(): boolean } {
  const epoch = getAuthSessionEpoch();
  return { isCurrent: () => epoch === getAuthSessionEpoch() };
}
