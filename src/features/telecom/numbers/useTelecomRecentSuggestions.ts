import { useDeferredValue, useEffect, useState } from "react";
import { oncePerObject } from "../../../lib/oncePerObject";
import type { UserInfo } from "../../../services/account/userInfo";
import {
  ensureOperationsForUser,
  getOperationsSnapshotForUser,
  subscribeOperationsForUser,
  type OperationRecord,
} from "../../../services/operations/ledger";
import { loadTelecomCatalog, onCatalogLoaded } from "../catalog";
import { buildPackageCatalogIndex, type PackageCatalogIndex } from "./packageCatalogIndex";
import {
  buildRecentNumbers,
  findLastOperations,
  suggestNumbers,
  type PhoneWithLastOperation,
  type RecentNumberEntry,
} from "./recentNumbers";

// The user's record changes far more often than these fields.
const recentNumbersOf = oncePerObject(buildRecentNumbers);
const packageIndexOf = oncePerObject(buildPackageCatalogIndex);

/** The account's newest operations, or the stored ones if they can't be fetched. */
async function loadOperations(userInfo: UserInfo | null): Promise<readonly OperationRecord[]> {
  const held = () => getOperationsSnapshotForUser(userInfo);
  return (await ensureOperationsForUser(userInfo).catch(held)).items;
}

export interface RecentSuggestions {
  recentNumbers: readonly RecentNumberEntry[];
  packageCatalogIndex: PackageCatalogIndex;
  getRecentInfoForPhones: (texts: readonly string[]) => Promise<PhoneWithLastOperation[]>;
}

/** The numbers that the account served before, and today's catalogue to price their packages from. */
export function useTelecomRecentSuggestions(userInfo: UserInfo | null): RecentSuggestions {
  const [recentNumbers, setRecentNumbers] = useState<readonly RecentNumberEntry[]>([]);
  const [packageCatalogIndex, setPackageCatalogIndex] = useState<PackageCatalogIndex>({});

  useEffect(() => {
    // Without a connection the catalogue comes later, when another part of the screen asks for it.
    const stopFollowing = onCatalogLoaded((catalog) => setPackageCatalogIndex(packageIndexOf(catalog)));
    loadTelecomCatalog().catch(() => undefined);
    return stopFollowing;
  }, [userInfo]);

  useEffect(() => {
    // Shows the stored operations first, then the newest ones.
    const stopListening = subscribeOperationsForUser(userInfo, ({ items }) =>
      setRecentNumbers(recentNumbersOf(items)),
    );
    void loadOperations(userInfo);
    return stopListening;
  }, [userInfo]);

  return {
    recentNumbers,
    packageCatalogIndex,
    getRecentInfoForPhones: async (texts) =>
      findLastOperations(texts, recentNumbers, await loadOperations(userInfo)),
  };
}

/** The suggestions under the field. Typed digits don't wait for them. */
export function useTelecomPhoneSuggestions(
  phone: string,
  recentNumbers: readonly RecentNumberEntry[],
  isOpen: boolean,
): RecentNumberEntry[] {
  return suggestNumbers(useDeferredValue(phone), recentNumbers, useDeferredValue(isOpen));
}
