import { text } from "../../../lib/text";
import { replyData, replyText, type ReplyEnvelope } from "../../../services/replies";

/** A failure with the server's code, so that the studio can react to it. The message is for the user. */
export class MusicError extends Error {
  constructor(
    message: string,
    readonly code = "",
  ) {
    super(message);
  }
}

export const musicErrorCode = (error: unknown): string => (error instanceof MusicError ? error.code : "");

/** The server's error code. It is in the reply or in its data. */
export const replyCode = (reply: ReplyEnvelope): string => text(reply.code) || text(replyData(reply).code);

export const replyError = (reply: ReplyEnvelope, fallback: string): MusicError =>
  new MusicError(replyText(reply, fallback), replyCode(reply));
