import { firstText, text } from "../../../lib/text";
import { firstNonEmpty, firstPresent, isRecord, type Values } from "../../../lib/values";
import { getChatInputFields } from "./fields/chatFields";
import { canVerifyGamePlayer, getGameInputFields } from "./fields/gameFields";
import type { DigitalIdentityField } from "./fields/identityFields";

export type ServiceMode = "game" | "chat";

/** One denomination. Its price is only known from a quote. */
export interface DigitalProduct {
  /** As the server wrote it; orders send it back. */
  id: unknown;
  title: string;
  subtitle: string;
}

/** A game or chat app, read once from its record in the catalogue. */
export interface DigitalService {
  mode: ServiceMode;
  record: Values;
  /** Empty if it has none. */
  title: string;
  subtitle: string;
  fields: DigitalIdentityField[];
  products: DigitalProduct[];
  /** Whether the server can look up the player's name. */
  supportsPlayerCheck: boolean;
  /** Whether a phone number can be entered, but isn't required. */
  optionalPhone: boolean;
}

/** The entries of a collection, which is a list or an object by id. */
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

/** The smallest denomination of this game isn't sold. */
function isWithheld({ id: gameId }: Values, { id, productId, title, name }: Values): boolean {
  if (gameId !== "pubg") return false;
  const shown = text(firstNonEmpty(title, name));
  const isTen = /(?<![\w٠-٩])[1١][0٠](?![\w٠-٩])/.test(shown) && /شدة|شدات|uc/i.test(shown);
  return isTen || text(firstPresent(id, productId)).toLowerCase().includes("pubg_10_uc");
}
