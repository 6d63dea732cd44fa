/*
 * Chooses the one or two fields a game asks for, and decides whether the player check is offered
 * and with which values. The choice of fields comes first, since the check is possible only if
 * playerId is among them. Flags and names arrive in several spellings and are reduced to one
 * answer before they are used.
 */
import { text } from "../../../../lib/text";
import { firstPresent, type Values } from "../../../../lib/values";
import {
  buildDigitalFieldPayload,
  canonicalDigitalFieldKey,
  getConfiguredIdentityFields,
  isSameField,
  normalizeDigitalIdentityField,
  type DigitalIdentityField,
  type FieldValues,
} from "./identityFields";

/** The player and, if the game asks for more, one other field. */
export function getGameInputFields(game: Values | null | undefined): DigitalIdentityField[] {
  if (!game) return [];
  const configured = getConfiguredIdentityFields(game, "game");
  const mainName = String(firstPresent(game.numField, game.num_field, "playerId"));
  // A configured playerId wins even if numField names another field. Next comes the field numField
  // stands for, and last one is made up, so a game has at least one field.
  const main =
    configured.find(({ key }) => key === "playerId") ??
    configured.find(({ key }) => key === canonicalDigitalFieldKey(mainName)) ??
    normalizeDigitalIdentityField({ source: mainName, label: "معرف اللاعب", required: true }, 0, "game");
  const others = configured.filter((field) => !isSameField(field, main));
  // A needed server id takes the second place, added if it is not configured. Otherwise the first
  // required field goes before an optional one: zone and charname, both optional, followed by a
  // required phone give the phone.
  const second = needsServerId(game)
    ? (others.find(({ key }) => key === "serverId") ?? serverIdField())
    : (others.find(({ required }) => required) ?? others[0]);
  return second ? [main, second] : [main];
}

const serverIdField = () =>
  normalizeDigitalIdentityField({ source: "serverId", label: "معرف السيرفر", required: true }, 1, "game");

function needsServerId(game: Values): boolean {
  const { playerCheckRequiresServerId, player_check_requires_server_id } = game;
  const { requiresServerId, requires_server_id } = game;
  return isSet(
    firstPresent(
      playerCheckRequiresServerId,
      player_check_requires_server_id,
      requiresServerId,
      requires_server_id,
    ),
  );
}

/** Providers write true and false in many ways. */
function isSet(flag: unknown): boolean {
  // Text is compared without outer spaces and case, so "YES" is set. Of other types only true and
  // 1 are, which makes 2 and a missing flag count as off.
  if (typeof flag !== "string") return flag === true || flag === 1;
  return ["1", "true", "yes", "on", "active", "enabled"].includes(flag.trim().toLowerCase());
}

/**
 * A single set flag from this list rules the check out, whatever CHECK_ON says.
 */
const CHECK_OFF = [
  "playerCheckDisabled",
  "player_check_disabled",
  "disablePlayerCheck",
  "disable_player_check",
  "verificationDisabled",
  "verification_disabled",
];

/**
 * One set flag is enough here.
 */
const CHECK_ON = [
  "supportsPlayerCheck",
  "supports_player_check",
  "hasVerification",
  "has_verification",
  "canVerifyPlayer",
  "can_verify_player",
];

/** Whether the server can look up the player's name. */
export function canVerifyGamePlayer(
  game: Values | null | undefined,
  fields: readonly DigitalIdentityField[] = getGameInputFields(game),
): boolean {
  if (!game || CHECK_OFF.some((flag) => isSet(game[flag]))) return false;
  return CHECK_ON.some((flag) => isSet(game[flag])) && fields.some(({ key }) => key === "playerId");
}

export function resolveGameVerificationServiceId(game: Values): string {
  return text(firstPresent(game.serviceId, game.service_id, game.id));
}

/** What the check needs in addition to the player's id. */
export function getPlayerVerificationExtra(fields: readonly DigitalIdentityField[], values: FieldValues) {
  // The values pass through the same cleaning as the order. Blank ones are missing from the
  // payload, and the defaults turn them into empty strings, so the result has all three keys.
  const { serverId = "", zoneId = "", charname = "" } = buildDigitalFieldPayload(fields, values);
  return { serverId, zoneId, charname };
}
