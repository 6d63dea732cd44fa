import { getAuthSessionEpoch, getAuthSessionOwnerEpoch } from "./secureSession";

/**
 * For work that waits: the returned function returns false after another sign-in or a sign-out, so that a late result can
 * be dropped. A token renewal doesn't count.
 */
export function captureOwner(): () => boolean {
  const epoch = getAuthSessionOwnerEpoch();
  return () => epoch === getAuthSessionOwnerEpoch();
}

/** The same for work that depends on the tokens: after a renewal, the returned function returns false, too. */
export function captureSession(): () => boolean {
  const epoch = getAuthSessionEpoch();
  return () => epoch === getAuthSessionEpoch();
}
