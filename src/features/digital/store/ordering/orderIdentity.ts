import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";
import { ownValue } from "../../../../lib/values";
import { customerKey } from "../../customerKey";
import type { OzmoStoreItem } from "../catalog/catalog";
import { asksForPassword, ozmoInputKind, readQuantity, type TypedFields } from "./inputs";

/** What a buyer would call the same order, however it is typed the second time and in whichever category it is found. */
export function orderIdentity(product: OzmoStoreItem, quantity: string, typed: TypedFields): unknown {
  const { id, name } = product;
  return ["ozmostore", name, id, readQuantity(quantity), hashOf(identifyCustomer(product, typed))];
}

/** What the product can do without doesn't tell whose it is, nor does a password or anything beside an e-mail address. */
function identifyCustomer({ customFields }: OzmoStoreItem, typed: TypedFields): string[] {
  const required = customFields.filter((field) => field.is_required && !asksForPassword(field));
  const emails = required.filter((field) => ozmoInputKind(field) === "email");
  return (emails.length ? emails : required).map(({ key }) => customerKey(ownValue(typed, key) ?? ""));
}

/** Keeps nothing of what was typed: that may be a password. */
const hashOf = (customer: readonly string[]): string => bytesToHex(sha256(utf8ToBytes(customer.join("\n"))));
