import { appEvents } from "../../lib/appEvents";
import type { ReplyEnvelope } from "../replies";
import { isDefinitiveSessionRejection } from "./secureSession";

const SESSION_REJECTED_EVENT = "sarvo:session:rejected";

/** Takes the reply to every request that may renew the session, so that no screen has to look for a rejection. */
export function reportSessionRejection(reply: ReplyEnvelope): void {
  if (isDefinitiveSessionRejection(reply)) appEvents.emit(SESSION_REJECTED_EVENT);
}

/** Returns the unsubscribe function. */
export function onSessionRejected(listener: () => void): () => void {
  return appEvents.on(SESSION_REJECTED_EVENT, listener);
}
