/*
 * Keeps the pictures that are bundled with the app in two tables, one for games and one for chat
 * apps, and looks up the one for a catalogue entry. The entry's type chooses the table and its key
 * the picture. The bundler resolves each require while building, so the paths must be written out
 * and cannot be put together from a key.
 */
import type { ImageSourcePropType } from "react-native";
import { text } from "../../../lib/text";
import { asRecord, firstNonEmpty, ownValue } from "../../../lib/values";

/**
 * Any string is accepted as a key here, so a mistyped one shows only as a missing picture.
 */
type Pictures = Readonly<Record<string, ImageSourcePropType>>;

// Square, 256 px wide.

export const DIGITAL_GAME_IMAGES: Pictures = Object.freeze({
  pubg: require("./games/pubg-mobile.webp"),
  free_fire: require("./games/free-fire.webp"),
  mobile_legends: require("./games/mobile-legends.webp"),
  clash_of_clans: require("./games/clash-of-clans.webp"),
  clash_royale: require("./games/clash-royale.webp"),
  xbox: require("./games/xbox.webp"),
  playstation: require("./games/playstation-network.webp"),
  fortnite: require("./games/fortnite.webp"),
  revenge_of_sultans: require("./games/revenge-of-sultans.webp"),
  boom_beach: require("./games/boom-beach.webp"),
  brawl_stars: require("./games/brawl-stars.webp"),
  lords_mobile: require("./games/lords-mobile.webp"),
  roblox: require("./games/roblox.webp"),
  apex: require("./games/apex-legends.webp"),
  pubg_new_state: require("./games/pubg-new-state.webp"),
  blood_strike: require("./games/blood-strike.webp"),
  farlight_84: require("./games/farlight-84.webp"),
  hay_day: require("./games/hay-day.webp"),
  yalla_ludo: require("./games/yalla-ludo.webp"),
  minecraft: require("./games/minecraft.webp"),
  frost_survival: require("./games/whiteout-survival.webp"),
  ball_pool_8: require("./games/8-ball-pool.webp"),
  top_war: require("./games/top-war.webp"),
  king_of_avalon: require("./games/king-of-avalon.webp"),
  honor_of_kings: require("./games/honor-of-kings.webp"),
});

/**
 * These keys are found only for entries of type "chat".
 */
export const DIGITAL_CHAT_IMAGES: Pictures = Object.freeze({
  imo_live: require("./chat/imo-live.webp"),
  tiktok_coins: require("./chat/tiktok.webp"),
  top_top: require("./chat/top-top.webp"),
  likee_live: require("./chat/likee-live.webp"),
  bigo_live: require("./chat/bigo-live.webp"),
  yoho: require("./chat/yoho.webp"),
  yoyo: require("./chat/yoyo.webp"),
  ahlan_chat: require("./chat/ahlan-chat.webp"),
  kafu: require("./chat/kafu.webp"),
  party_star: require("./chat/party-star.webp"),
  saya: require("./chat/saya.webp"),
  jawaker: require("./chat/jawaker.webp"),
});

/** The picture that came with the app; null for a game or chat app that has none. */
export function getDigitalImageSource(item: object | null | undefined): ImageSourcePropType | null {
  const { imageKey, id, type } = asRecord(item);
  // Whatever is not exactly "chat", a missing type included, is looked up among the games.
  const pictures = type === "chat" ? DIGITAL_CHAT_IMAGES : DIGITAL_GAME_IMAGES;
  // The id counts only if imageKey is empty, not if imageKey is unknown: imageKey "new_game" with
  // id "pubg" gives null, not the picture of pubg.
  return ownValue(pictures, text(firstNonEmpty(imageKey, id))) ?? null;
}
