import type { Sale } from "./services/service";

/** An order whose outcome the agent hasn't seen. */
export interface OpenSale {
  /** Empty if the agent left before the order was sent. */
  id: string;
  sale: Sale;
  /** The phone was told that the result comes later. */
  isPending: boolean;
  /** The server has refused to repeat it. */
  isRepeatRefused: boolean;
  /** The agent left before the outcome came. */
  isLeft: boolean;
}

const isSame = (one: Sale, other: Sale) => JSON.stringify(one.fields) === JSON.stringify(other.fields);

/** The app may ask about the open order before it sends the next one. */
export function mayAskAbout({ sale: open }: OpenSale, sale: Sale): boolean {
  const { path, subject } = sale.service;
  // Recharges and quick sales share a path, and ask about each other.
  return open.service.path === path && (!subject || subject(open.fields) === subject(sale.fields));
}

/** Without a question, the agent would pay twice. */
export function mustAskAbout(open: OpenSale, sale: Sale): boolean {
  const { isListed, showsOutcomeLater } = sale.service;
  if (!mayAskAbout(open, sale) || (open.isPending && isListed)) return false;
  if (open.isLeft && showsOutcomeLater) return false;
  return isSame(open.sale, sale) || !(open.isPending || isListed);
}

/** Once the agent has paid anew for such an order, the app doesn't ask about it any more. */
export const withoutReplaced = (open: readonly OpenSale[], sale: Sale) =>
  open.filter((other) => !(other.isRepeatRefused && isSame(other.sale, sale)));

export const withoutSale = (open: readonly OpenSale[], sale: Sale) =>
  open.filter((other) => !isSame(other.sale, sale));
