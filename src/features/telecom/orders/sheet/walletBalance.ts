import { serialByKey } from "../../../../lib/serialQueue";
import { isRecord } from "../../../../lib/values";
import type { UserInfo } from "../../../../services/account/userInfo";
import { CONFIG } from "../../../../services/requests/config";
import { getAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { readJson, writeJson } from "../../../../services/stored";

/** The user with the new balance; another account's record stays unchanged. */
export function withBalance<User extends UserInfo | null>(
  user: User,
  scope: AccountScope,
  balance: unknown,
): User {
  return user && getAccountScope(user) === scope ? { ...user, balance } : user;
}

/** Puts the balance into the stored record of the same account. */
export function storeBalance(scope: AccountScope, balance: unknown): Promise<void> {
  return serialByKey(CONFIG.USER_INFO_KEY, async () => {
    const stored = await readJson(CONFIG.USER_INFO_KEY);
    if (!isRecord(stored) || getAccountScope(stored) !== scope) return;
    await writeJson(CONFIG.USER_INFO_KEY, { ...stored, balance });
  });
}
