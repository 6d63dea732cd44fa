import { firstText, text } from "../../../lib/text";
import { firstNonEmpty, firstPresent, isRecord, type Values } from "../../../lib/values";
import { getChatInputFields } from "./fields/chatFields";
import { canVerifyGamePlayer, getGameInputFields } from "./fields/gameFields";
import type { DigitalIdentityField } from "./fields/identityFields";

export type ServiceMode = "game" | "chat";

/** One denomination. It has no price: that comes with a quote. */
export interface DigitalProduct {
  /** What an order names it by, as the server wrote it. */
  id: unknown;
  title: string;
  subtitle: string;
}

/** A game or chat app, read once from its record in the catalogue. */
export interface DigitalService {
  mode: ServiceMode;
  record: Values;
  /** Empty when it has none. */
  title: string;
  subtitle: string;
  fields: DigitalIdentityField[];
  products: DigitalProduct[];
  /** The server can tell the player's name. */
  supportsPlayerCheck: boolean;
  /** Takes a phone number, and does without. */
  optionalPhone: boolean;
}

/** What a collection holds, whether it came as a list or by id. */
export function collectionToArray(collection: unknown): unknown[] {
  return typeof collection === "object" && collection !== null
    ? Object.values(collection).filter(Boolean)
    : [];
}

export function readDigitalService(record: Values, mode: ServiceMode): DigitalService {
  const fields = mode === "game" ? getGameInputFields(record) : getChatInputFields(record);
  return {
    mode,
    record,
    title: firstText(record.titleAr, record.title),
    subtitle: firstText(record.titleEn, record.subtitle),
    fields,
    products: collectionToArray(record.products)
      .filter(isRecord)
      .filter((product) => !isWithheld(record, product))
      .map(readProduct),
    supportsPlayerCheck: mode === "game" && canVerifyGamePlayer(record, fields),
    optionalPhone: mode === "chat" && Boolean(record.optionalPhone),
  };
}

function readProduct(product: Values): DigitalProduct {
  const { id, productId, skuId, code, title, name, label, productTitle, subtitle, description, note } =
    product;
  return {
    id: firstNonEmpty(id, productId, skuId, code),
    title: firstText(title, name, label, productTitle) || "فئة",
    subtitle: firstText(subtitle, description, note),
  };
}

/** The smallest denomination of this game is not sold. */
function isWithheld({ id: gameId }: Values, { id, productId, title, name }: Values): boolean {
  if (gameId !== "pubg") return false;
  const shown = text(firstNonEmpty(title, name));
  const isTen = /(?<![\w٠-٩])[1١][0٠](?![\w٠-٩])/.test(shown) && /شدة|شدات|uc/i.test(shown);
  return isTen || text(firstPresent(id, productId)).toLowerCase().includes("pubg_10_uc");
}
