import { text } from "../../lib/text";
import { isRecord } from "../../lib/values";

/** Whose data a storage key or an in-memory store holds: "account:<id>", "unbound:<n>" or "unbound". */
export type AccountScope = string;

const scopesOfUnnamedUsers = new WeakMap<object, AccountScope>();
let unnamedUsers = 0;

export function getAccountScope(user?: object | null): AccountScope {
  if (!isRecord(user)) return "unbound";

  const id = text(user.unique_id || "");
  if (id) return `account:${encodeURIComponent(id)}`;

  const known = scopesOfUnnamedUsers.get(user);
  if (known) return known;
  unnamedUsers += 1;
  const scope = `unbound:${unnamedUsers}`;
  scopesOfUnnamedUsers.set(user, scope);
  return scope;
}

/** True for "account:<id>", the only kind of scope that may be part of a storage key. */
export function isPersistentAccountScope(scope: unknown): boolean {
  return text(scope).startsWith("account:");
}
