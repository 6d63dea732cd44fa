import { isFresh } from "../../../lib/dates";
import { asList, type Values } from "../../../lib/values";
import type { ReplyEnvelope } from "../../../services/replies";
import { displayPayment, type FundingPayment } from "./serverRecords";

const LIFETIME_MS = 300_000;
const FORCED_LIFETIME_MS = 10_000;
const HISTORY_LIMIT = 20;

const CATALOG_FIELDS = [
  "available",
  "trackingAvailable",
  "currency",
  "minAmount",
  "maxAmount",
  "decimalPlaces",
  "reason",
  "mode",
  "canCredit",
];

/** Picks the fields of a reply that are kept in memory. A whole history page can be large. */
const REDUCE: Record<DiscoveryKey, (reply: ReplyEnvelope) => Values> = {
  catalog: (reply) => Object.fromEntries(CATALOG_FIELDS.map((field) => [field, reply[field]])),
  history: ({ payments, nextBefore }) => ({
    payments: Array.isArray(payments) ? payments.map(displayPayment) : undefined,
    nextBefore,
  }),
};

type DiscoveryKey = "catalog" | "history";

interface Entry {
  value?: ReplyEnvelope;
  /** When the value was stored. */
  at: number;
  flight?: Promise<ReplyEnvelope>;
  /** Counts the changes made by `remember`. */
  revision: number;
}

interface Bucket {
  scope: string;
  epoch: number;
  entries: Map<DiscoveryKey, Entry>;
}

/** The replies for one account, eligibility and session. Another one starts with an empty bucket. */
let bucket: Bucket = { scope: "", epoch: -1, entries: new Map() };

/** A short-lived cache for the calls that each visit of the funding screen repeats. */
export function createPaymentDiscovery(scope: string, epoch = () => 0, now = Date.now) {
  function currentEntries(): Map<DiscoveryKey, Entry> {
    if (bucket.scope !== scope || bucket.epoch !== epoch()) {
      bucket = { scope, epoch: epoch(), entries: new Map() };
    }
    return bucket.entries;
  }

  async function load(key: DiscoveryKey, entry: Entry, loader: () => Promise<ReplyEnvelope>) {
    const { revision } = entry;
    try {
      const reply = await loader();
      const isUntouched =
        bucket.epoch === epoch() && bucket.entries.get(key) === entry && entry.revision === revision;
      if (reply.success === true && isUntouched) {
        entry.value = { success: true, ...REDUCE[key](reply) };
        entry.at = now();
      }
      return reply;
    } finally {
      entry.flight = undefined;
    }
  }

  return {
    /** Returns the cached reply if it is recent enough, else the loader's. Callers share a running load. */
    read(key: DiscoveryKey, loader: () => Promise<ReplyEnvelope>, { force = false } = {}) {
      const entries = currentEntries();
      const entry = entries.get(key) ?? { at: 0, revision: 0 };
      entries.set(key, entry);
      if (entry.flight) return entry.flight;
      const lifetime = force ? FORCED_LIFETIME_MS : LIFETIME_MS;
      if (entry.value && isFresh(entry.at, lifetime, now())) return Promise.resolve(entry.value);
      entry.flight = load(key, entry, loader);
      return entry.flight;
    },

    /** Puts a payment that the app has just seen first in the remembered history. */
    remember(payment: FundingPayment): void {
      const entry = currentEntries().get("history");
      if (!entry || !Array.isArray(entry.value?.payments)) return;
      const others = asList(entry.value.payments).filter(
        (known) => displayPayment(known).reference !== payment.reference,
      );
      entry.revision += 1;
      entry.value = {
        ...entry.value,
        payments: [displayPayment(payment), ...others].slice(0, HISTORY_LIMIT),
      };
    },

    invalidate(key: DiscoveryKey): void {
      currentEntries().delete(key);
    },
  };
}
