import { isFresh } from "../../lib/dates";
import { createSingleFlight } from "../../lib/singleFlight";
import { stripHash } from "../../lib/text";
import { getAccountScope, type AccountScope } from "../session/accountScope";
import { getAuthSessionOwnerEpoch } from "../session/secureSession";
import { emptySnapshot, mergeFreshPage, newestFirst, sharesOperation, type OperationsSnapshot } from "./list";
import { getOperationsMutationVersion, subscribeOperationsMutations } from "./mutations";
import {
  fetchLedgerPage,
  fetchNewestOperations,
  fetchOperation,
  findEnded,
  LONG_PAGE_SIZE,
  PAGE_SIZE,
  refreshLedgerOperation,
} from "./pages";
import { refreshProviderBackedOperation } from "./providerCheck";
import { operationIdentity, type OperationRecord } from "./record";
import { rememberRoute } from "./routes";
import { cleanupLegacyStorage, persistWhenQuiet, readStoredCopy } from "./storedCopy";

export type { OperationsSnapshot } from "./list";
export { normalizeServerOperation, type OperationRecord } from "./record";
export { getAccountScope as getOperationsScope } from "../session/accountScope";

type User = object | null | undefined;
type Listener = (snapshot: OperationsSnapshot) => void;

/** The account whose operations a call is about, and the sign-in during which it was made. */
interface Access {
  scope: AccountScope;
  ownerEpoch: number;
}

const LOOK_AGAIN_MS = 60_000;
/** Pending operations looked up after one refresh. */
const MAX_LOOKUPS = 5;
/** By reference, in epoch ms: when an older pending operation was last looked up. */
const lookedUpAt = new Map<string, number>();

const snapshots = new Map<AccountScope, OperationsSnapshot>();
const listeners = new Map<AccountScope, Set<Listener>>();
const singleFlight = createSingleFlight();
let lastAccess: Access | undefined;

function accessTo(scope: AccountScope): Access {
  const ownerEpoch = getAuthSessionOwnerEpoch();
  // An order that was paid during the sign-out is missing from the held operations.
  if (lastAccess?.ownerEpoch !== ownerEpoch) {
    snapshots.forEach((held, key) => snapshots.set(key, { ...held, initialized: false }));
  }
  lastAccess = { scope, ownerEpoch };
  return lastAccess;
}

/** False after another sign-in, as the server then replies for the new account. */
const isCurrent = (access: Access) => access.ownerEpoch === getAuthSessionOwnerEpoch();

const flightKey = ({ scope, ownerEpoch }: Access, task: string) => `${ownerEpoch}:${scope}:${task}`;

const heldBy = (scope: AccountScope) => snapshots.get(scope) ?? emptySnapshot;

function publish(scope: AccountScope, snapshot: OperationsSnapshot): OperationsSnapshot {
  snapshots.set(scope, snapshot);
  for (const listener of [...(listeners.get(scope) ?? [])]) listener(snapshot);
  return snapshot;
}

/** Applies a server's reply to the list as it is now. Ignores the reply after another sign-in. */
function applyReply(
  access: Access,
  change: (held: OperationsSnapshot) => Partial<OperationsSnapshot>,
): OperationsSnapshot {
  const { scope } = access;
  const held = heldBy(scope);
  if (!isCurrent(access)) return held;
  persistWhenQuiet(scope, () => heldBy(scope));
  return publish(scope, { ...held, ...change(held), loaded: true });
}

const counted = (items: OperationRecord[], total: number) => ({
  items,
  totalCount: Math.max(total, items.length),
  hasMore: items.length < total,
});

function hydrate(scope: AccountScope): Promise<OperationsSnapshot> {
  return singleFlight(`${scope}:stored`, async () => {
    await cleanupLegacyStorage();
    const held = heldBy(scope);
    return held.loaded ? held : publish(scope, await readStoredCopy(scope));
  });
}

async function ensure(access: Access): Promise<OperationsSnapshot> {
  const held = await hydrate(access.scope);
  return held.initialized ? held : refresh(access);
}

function refresh(access: Access): Promise<OperationsSnapshot> {
  return singleFlight(flightKey(access, "refresh"), async () => {
    await hydrate(access.scope);
    const refreshedAt = Date.now();
    const mutationVersion = getOperationsMutationVersion();
    const newest = await fetchNewestOperations(() => heldBy(access.scope).items).catch((error: unknown) => {
      // The newest operations may now be missing from the held ones.
      if (isCurrent(access)) publish(access.scope, { ...heldBy(access.scope), initialized: false });
      throw error;
    });
    const refreshed = applyReply(access, (held) => ({
      ...counted(mergeFreshPage(newest.items, newest.reachesHeld ? held.items : []), newest.total),
      initialized: mutationVersion === getOperationsMutationVersion(),
      refreshedAt,
      mutationVersion,
    }));
    updateOlderPending(access, newest.items).catch(() => undefined);
    return refreshed;
  });
}

/** Looks up the pending operations that are too old for the newest page. */
function updateOlderPending(access: Access, newest: readonly OperationRecord[]): Promise<void> {
  return singleFlight(flightKey(access, "older"), async () => {
    const isOlder = (record: OperationRecord) =>
      record.status === "pending" && record.ref !== "" && !sharesOperation([record], newest);
    // If the server has another word for pending, the operation seems to have ended at every refresh.
    const isDue = ({ ref }: OperationRecord) => !isFresh(lookedUpAt.get(ref) ?? 0, LOOK_AGAIN_MS);
    const older = heldBy(access.scope).items.filter((record) => isOlder(record) && isDue(record));
    for (const { ref } of (await findEnded(older)).slice(0, MAX_LOOKUPS)) {
      await lookUp(access, ref);
      lookedUpAt.set(ref, Date.now());
    }
  });
}

async function lookUp(access: Access, reference: string): Promise<OperationRecord | null> {
  const found = await singleFlight(flightKey(access, `reference:${reference}`), () =>
    fetchOperation(reference),
  );
  if (!found || !isCurrent(access)) return null;
  const operation = updateHeld(access, found.operation);
  return found.isRefunded ? { ...operation, status: "refunded" } : operation;
}

function updateHeld(access: Access, found: OperationRecord): OperationRecord {
  // An operation that isn't held stays out: between it and the held ones there may be others.
  if (!sharesOperation([found], heldBy(access.scope).items)) return found;
  const { items } = applyReply(access, (held) => ({ items: mergeFreshPage([found], held.items) }));
  return items.find((record) => operationIdentity(record) === operationIdentity(found)) ?? found;
}

/** Refreshes again if an operation was made during the refresh, as it may be missing. */
async function refreshUntilUpToDate(access: Access): Promise<void> {
  let snapshot: OperationsSnapshot;
  do {
    snapshot = await refresh(access);
  } while (isCurrent(access) && snapshot.mutationVersion < getOperationsMutationVersion());
}

const oldestIdentity = (items: readonly OperationRecord[]) => items.slice(-1).map(operationIdentity)[0];

async function loadNextPage(access: Access, size: number): Promise<OperationsSnapshot> {
  let { items, totalCount } = heldBy(access.scope);
  let page = await fetchLedgerPage(items.length, size);
  if (page.total !== totalCount || sharesOperation(page.items, items)) {
    // Newer operations have moved the held ones down the server's list: load them before using the offset.
    ({ items } = await refresh(access));
    page = await fetchLedgerPage(items.length, size);
  }
  return applyReply(access, (held) => {
    // A refresh may have replaced the list meanwhile. Then there would be a gap before this page.
    if (oldestIdentity(held.items) !== oldestIdentity(items)) return {};
    return { ...counted(newestFirst([...held.items, ...page.items]), page.total), hasMore: page.hasMore };
  });
}

async function readAgain(operation: OperationRecord): Promise<Partial<OperationRecord>> {
  const hasProvider = operation.category === "telecom" || operation.category === "digital";
  if (hasProvider && operation.ref) return refreshProviderBackedOperation(operation);
  return (await refreshLedgerOperation(operation)) ?? {};
}

/** The snapshot held in memory; reads no storage and asks no server. */
export function getOperationsSnapshotForUser(user: User): OperationsSnapshot {
  return heldBy(getAccountScope(user));
}

/** Calls the listener at once with the held snapshot. Returns the unsubscribe function. */
export function subscribeOperationsForUser(user: User, listener: Listener): () => void {
  const { scope } = accessTo(getAccountScope(user));
  const scoped = listeners.get(scope) ?? new Set();
  listeners.set(scope, scoped.add(listener));
  listener(heldBy(scope));
  return () => {
    scoped.delete(listener);
    if (!scoped.size && listeners.get(scope) === scoped) listeners.delete(scope);
  };
}

export function hydrateOperationsForUser(user: User): Promise<OperationsSnapshot> {
  return hydrate(accessTo(getAccountScope(user)).scope);
}

/**
 * For screens that show operations. Waits for the server only if the newest operations may be missing. Otherwise
 * returns the held ones, and refreshes them in the background if the last refresh was a while ago.
 */
export async function ensureOperationsForUser(user: User): Promise<OperationsSnapshot> {
  const access = accessTo(getAccountScope(user));
  const held = await ensure(access);
  // The server may carry out or decide an order long after its reply was lost.
  if (!isFresh(held.refreshedAt, LOOK_AGAIN_MS)) refresh(access).catch(() => undefined);
  return held;
}

export async function refreshOperationsForScope(scope: AccountScope): Promise<OperationsSnapshot> {
  return scope ? refresh(accessTo(scope)) : emptySnapshot;
}

export function refreshOperationsForUser(user: User): Promise<OperationsSnapshot> {
  return refreshOperationsForScope(getAccountScope(user));
}

/**
 * Returns the account's operation with this reference as the server lists it now, however many came after it, or null if
 * it isn't listed. Its status is "refunded" if refunds of its whole price are listed, too. Throws if the log can't be read.
 */
export async function findOperationByReference(
  scope: AccountScope,
  reference: string,
): Promise<OperationRecord | null> {
  const wanted = stripHash(reference);
  if (!scope || !wanted) return null;
  const access = accessTo(scope);
  await hydrate(scope);
  return lookUp(access, wanted);
}

/** A search needs many operations at once, so it gets longer pages. */
export async function loadMoreOperationsForUser(user: User, isSearch = false): Promise<OperationsSnapshot> {
  const access = accessTo(getAccountScope(user));
  const held = await ensure(access);
  const size = isSearch ? LONG_PAGE_SIZE : PAGE_SIZE;
  return held.hasMore ? singleFlight(flightKey(access, "more"), () => loadNextPage(access, size)) : held;
}

/** Asks the provider, or the report of its day, for the operation's present status. */
export async function refreshSingleOperationForUser(
  user: User,
  operation: OperationRecord,
): Promise<OperationRecord> {
  const access = accessTo(getAccountScope(user));
  const identity = operationIdentity(operation);
  if (!identity) throw new Error("معرف العملية غير متاح.");

  return singleFlight(flightKey(access, `item:${identity}`), async () => {
    await ensure(access);
    const changes = await readAgain(operation);
    if (!isCurrent(access)) return operation;

    const isSame = (record: OperationRecord) => operationIdentity(record) === identity;
    const latest = { ...(heldBy(access.scope).items.find(isSame) ?? operation), ...changes };
    applyReply(access, (held) => ({
      items: newestFirst(held.items.map((record) => (isSame(record) ? latest : record))),
    }));
    return latest;
  });
}

subscribeOperationsMutations(({ operationRef, route }) => {
  rememberRoute(operationRef, route);
  if (!lastAccess || !isCurrent(lastAccess)) return;
  const { scope } = lastAccess;
  publish(scope, { ...heldBy(scope), initialized: false });
  // If this fails, the next `ensureOperationsForUser` refreshes the list, maybe after a restart.
  refreshUntilUpToDate(lastAccess).catch(() => undefined);
});
