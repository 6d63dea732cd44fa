import { ownValue } from "../lib/values";

/** What belongs to a service and not to a single order. */
interface PaidService {
  /** The feature lists accepted orders and follows them there, so a pending outcome closes the order once it was seen. */
  isFollowed?: boolean;
  /** The server keeps the keys of these orders, so they stay open until their outcome was seen. Others end after a day. */
  isLasting?: boolean;
}

/** Everything that `payOnce` sells. Orders are stored on phones under these names, so never change them. */
const PAID_SERVICES = {
  /** Recharges, packages and quick sales. */
  telecom: {},
  game: {},
  chat: {},
  store: {},
  marketing: { isFollowed: true },
  /** Numbers that receive a code. */
  number: { isFollowed: true },
  "crypto-fx": {},
  "crypto-send": {},
  picture: { isFollowed: true, isLasting: true },
  video: { isFollowed: true },
  /** Spoken adverts. */
  advert: { isLasting: true },
  /** Songs, covers and song tools. */
  music: { isFollowed: true },
  /** Styles that are made of a description. */
  style: {},
  lyrics: {},
  "music-points": { isFollowed: true },
} satisfies Record<string, PaidService>;

export type PaidServiceName = keyof typeof PAID_SERVICES;

/** Returns no facts for a service of a newer version, whose orders may be stored on the phone. */
export const paidService = (name: PaidServiceName): PaidService => ownValue(PAID_SERVICES, name) ?? {};
