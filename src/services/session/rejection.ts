import { appEvents } from "../../lib/appEvents";
import type { ReplyEnvelope } from "../replies";
import { isDefinitiveSessionRejection } from "./secureSession";

const SESSION_REJECTED_EVENT = "sarvo:session:rejected";

/** Every call that may renew the session hands its reply in here, so that no screen has to notice a refusal for good. */
export function reportSessionRejection(reply: ReplyEnvelope): void {
  if (isDefinitiveSessionRejection(reply)) appEvents.emit(SESSION_REJECTED_EVENT);
}

/** Returns the function that stops the listening. */
export function onSessionRejected(listener: () => void): () => void {
  return appEvents.on(SESSION_REJECTED_EVENT, listener);
}
