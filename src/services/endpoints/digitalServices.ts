/*
 * Binds the digital services' requests to one `request` function. Quotes and their execution
 * return the server's reply, while verifyPlayer reduces it to a small result of its own.
 */
import { text } from "../../lib/text";
import { firstNonEmpty } from "../../lib/values";
import { isDone, replyText, type RequestOperation } from "../replies";

export interface PlayerOptions {
  serverId?: unknown;
  server_id?: unknown;
  zoneId?: unknown;
  zone_id?: unknown;
  charname?: unknown;
  characterName?: unknown;
  character_name?: unknown;
}

/**
 * Checking `success` or `valid` is enough for TypeScript to know whether `name` or `error` is
 * there.
 */
export type PlayerVerificationResult =
  { success: true; valid: true; name: string } | { success: false; valid: false; error: string };

export const digitalServicesApi = (request: RequestOperation) => ({
  createDigitalQuote: (body: object) => request("/api/digital/quote", body),
  /** The server carries a quote out once, so the quote's id is also the order's idempotency key. */
  executeDigitalQuote: (quoteId: string) =>
    request("/api/digital/execute", { quoteId, client_trx_id: quoteId }),

  async verifyPlayer(
    gameId: unknown,
    playerId: unknown,
    options: PlayerOptions = {},
  ): Promise<PlayerVerificationResult> {
    // Callers may use any of three spellings; the first that isn't empty wins.
    const charname = firstNonEmpty(options.charname, options.characterName, options.character_name);
    const reply = await request("/api/digital/player/verify", {
      gameId: text(gameId),
      playerId: text(playerId),
      serverId: text(firstNonEmpty(options.serverId, options.server_id)) || undefined,
      zoneId: text(firstNonEmpty(options.zoneId, options.zone_id)) || undefined,
      charname: text(charname) || undefined,
    });
    // Only an explicit false rejects the player. A successful reply that lacks `valid` counts as
    // verified, with a general word in place of a missing name.
    if (isDone(reply) && reply.valid !== false) {
      return { success: true, valid: true, name: text(reply.name) || "لاعب" };
    }
    return { success: false, valid: false, error: replyText(reply, "تعذر التحقق من بيانات اللاعب.") };
  },
});
