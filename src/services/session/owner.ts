import { getAuthSessionEpoch, getAuthSessionOwnerEpoch } from "./secureSession";

/**
 * For work that waits: remembers who is signed in now, so that what arrives later can be dropped when somebody else
 * is (or nobody). A token renewal changes nothing here.
 */
export function captureOwner(): { isCurrent(): boolean } {
  const epoch = getAuthSessionOwnerEpoch();
  return { isCurrent: () => epoch === getAuthSessionOwnerEpoch() };
}

/** The same for work that is tied to the very tokens: a renewal ends it too. */
export function captureSession(): { isCurrent(): boolean } {
  const epoch = getAuthSessionEpoch();
  return { isCurrent: () => epoch === getAuthSessionEpoch() };
}
