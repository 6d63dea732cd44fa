import { getAuthSessionEpoch, getAuthSessionOwnerEpoch } from "./secureSession";

/**
 * For work that waits, so that a late result can be dropped. The returned function is true until another sign-in or a
 * sign-out. A token renewal doesn't count.
 */
export function captureOwner(): () => boolean {
  const epoch = getAuthSessionOwnerEpoch();
  return () => epoch === getAuthSessionOwnerEpoch();
}

/** The same for work that depends on the tokens: the returned function is also false after a renewal. */
export function captureSession(): () => boolean {
  const epoch = getAuthSessionEpoch();
  return () => epoch === getAuthSessionEpoch();
}
