import { positiveNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asList, asRecord, isRecord } from "../../../lib/values";
import type { ReplyEnvelope } from "../../../services/replies";
import { isStatusToken } from "./openPurchase";

export interface MusicPointsPackage {
  id: string;
  label: string;
  points: number;
  priceYER: number;
}

/** The packages of points that can be bought. */
export interface MusicPointsCatalog {
  /** The account's points, or null if unknown. */
  balance: number | null;
  packages: MusicPointsPackage[];
  purchaseEnabled: boolean;
  /** The version of the packages, or null if unknown. */
  revision: string | null;
}

/** Another account that gets the points. */
export interface MusicPointsRecipient {
  id: string;
  name: string;
}

/** The purchase that the user has to confirm. */
export interface MusicPointsPreview {
  id: string;
  packageId: string;
  intentToken: string;
  statusToken: string;
  /** The price in rials. */
  amount: number;
  points: number;
  recipient: MusicPointsRecipient | null;
}

export interface MusicPointsReceipt {
  points: number;
  recipient: MusicPointsRecipient | null;
  /** Empty when there is none. */
  publicReference: string;
}

export function readPointsCatalog(reply: ReplyEnvelope): MusicPointsCatalog {
  const { balance, packages, purchaseEnabled, revision } = reply;
  return {
    balance: isWhole(balance) ? balance : null,
    packages: asList(packages)
      .map(readPackage)
      .filter(({ id, priceYER }) => id && priceYER),
    purchaseEnabled: purchaseEnabled === true,
    revision: typeof revision === "string" ? revision : null,
  };
}

function readPackage(value: unknown): MusicPointsPackage {
  const { id, label, points, priceYER } = asRecord(value);
  return {
    id: text(id),
    label: text(label),
    points: positiveNumber(points),
    priceYER: positiveNumber(priceYER),
  };
}

/** The purchase's state, such as "completed", in lower case. */
export const purchaseState = ({ state }: ReplyEnvelope): string => text(state).toLowerCase();

/** Returns null unless the reply is for this request, has a price, and its purchase can be checked later. */
export function readPointsPreview(
  reply: ReplyEnvelope,
  { requestId, packageId }: { requestId: string; packageId: string },
): MusicPointsPreview | null {
  const { id, intentToken, statusToken, points } = reply;
  const amount = positiveNumber(reply.amount);
  const isOffer = purchaseState(reply) === "preview" && id === requestId && amount > 0 && isWhole(points);
  if (!isOffer || typeof intentToken !== "string" || !intentToken || !isStatusToken(statusToken)) return null;
  const recipient = readRecipient(reply.recipient);
  return { id, packageId, intentToken, statusToken, amount, points, recipient };
}

export function readPointsReceipt({ points, recipient, publicReference }: ReplyEnvelope): MusicPointsReceipt {
  return {
    points: positiveNumber(points),
    recipient: readRecipient(recipient),
    publicReference: text(publicReference),
  };
}

const readRecipient = (value: unknown): MusicPointsRecipient | null =>
  isRecord(value) ? { id: text(value.id), name: text(value.name) } : null;

const isWhole = (value: unknown): value is number => Number.isSafeInteger(value);
