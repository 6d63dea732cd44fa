import type { API } from "../../../services/api";
import type { PaidOrder } from "../../../services/endpoints/paidOrder";
import { createPaymentDiscovery } from "./paymentDiscovery";

type GatewayCalls = Pick<
  typeof API,
  | "getMirvaloCatalog"
  | "createMirvaloPayment"
  | "getMirvaloPaymentStatus"
  | "dismissMirvaloPayment"
  | "getMirvaloPayments"
>;

const live = (body: object = {}) => ({ ...body, mode: "live" });

interface DiscoveryOptions {
  scope: string;
  /** The current session epoch. */
  epoch: () => number;
  now?: () => number;
}

/** The gateway calls of one account, in live mode only. */
export function scopedMirvaloApi(api: GatewayCalls, { scope, epoch, now }: DiscoveryOptions) {
  const discovery = createPaymentDiscovery(scope, epoch, now);
  return {
    getMirvaloCatalog: () => discovery.read("catalog", () => api.getMirvaloCatalog(live())),
    createMirvaloPayment: <Order extends PaidOrder<"requestId">>(body: Order) =>
      api.createMirvaloPayment({ ...body, ...live() }),
    getMirvaloPaymentStatus: (body: object) => api.getMirvaloPaymentStatus(live(body)),
    dismissMirvaloPayment: (body: object) => api.dismissMirvaloPayment(live(body)),
    /** Only the first page, the one without `before`, is remembered. */
    getMirvaloPayments: (body: { before?: string | number } = {}, options?: { force?: boolean }) =>
      body.before
        ? api.getMirvaloPayments(live(body))
        : discovery.read("history", () => api.getMirvaloPayments(live(body)), options),
    rememberMirvaloPayment: discovery.remember,
    invalidateMirvaloCatalog: () => discovery.invalidate("catalog"),
    /** Makes the next call load the first page from the server. */
    invalidateMirvaloHistory: () => discovery.invalidate("history"),
  };
}

export type ScopedMirvaloApi = ReturnType<typeof scopedMirvaloApi>;
