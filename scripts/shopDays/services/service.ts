import type { Locator, Page } from "@playwright/test";
import type { Random } from "../random";

/**
 * What the screen says about an order. "open": its outcome isn't known. "unsent": it was not sent, for example because its
 * price has changed.
 */
export type Verdict = "done" | "pending" | "open" | "refused" | "unsent";

/** What the app says about the same earlier order, instead of offering the press that pays. */
export type EarlierOrder = "shown" | "still being sent";

/** What a customer wants. */
export interface Sale {
  service: Service;
  /** The fields of the form, by names of the service's own. */
  fields: Record<string, string>;
  /** Who owes the price; empty for a sale that is paid at once. */
  debtor: string;
}

export interface Service {
  name: string;
  /** The request that pays. */
  path: string;
  /** The fields of a new customer's order. `customer` differs from customer to customer. */
  order: (random: Random, customer: number) => Record<string, string>;
  /** The same order, written in another way. */
  rewrite?: (fields: Record<string, string>) => Record<string, string>;
  /** The fields that make an open order ask about the next one; every order of the service if missing. */
  subject?: (fields: Record<string, string>) => string;
  /** The feature lists accepted orders, so they ask about nothing but the very same order. */
  isListed?: boolean;
  /** If the agent has left the form before the outcome came, it is shown there at the next visit. */
  showsOutcomeLater?: boolean;
  canOweDebts?: boolean;
  /** Goes from the home tab to the form. */
  open: (page: Page, sale: Sale) => Promise<void>;
  /** Fills the form in, up to the press that pays, unless the app speaks of the same earlier order instead. */
  fill: (page: Page, sale: Sale) => Promise<void | EarlierOrder>;
  /** The form stays on the screen after an outcome, so the next customer can be served there. */
  hasLastingForm?: boolean;
  payButton: (page: Page) => Locator;
  /** The first one that is visible decides. */
  outcomes: (page: Page, sale: Sale) => [Locator, Verdict][];
  /** By the title of an alert that tells the outcome. */
  alerts?: Record<string, Verdict>;
}
