import type { SetStateAction } from "react";

/** An order as a screen hands it to the execution sheet; amounts in rials. */
export interface TelecomOrderDraft {
  name: string;
  /** A balance recharge; otherwise a package. */
  isRecharge: boolean;
  /** The operator's nominal amount before any loan. The next two fields are its fallbacks. */
  providerAmount?: number;
  basePrice?: number;
  customerEnteredAmount?: number;
  /** The line's loan, which a package order pays off as well. */
  dynamicLoan?: number;
  /** The priced service of the telecom policy. */
  serviceKey?: string;
  offerId?: string;
  /** The wallet price that the user saw, and the policy behind it. */
  expectedWalletAmount?: number;
  walletPreview?: number;
  policyRevision?: number;
  unitRate?: number;
  /** The server itself named this price when it refused an older one. */
  isServerPrice?: boolean;
  rechargeMode?: string;
  /** "activate" or "renew". */
  actionType?: string;
}

export interface OrderPhone {
  phone?: string;
  network?: string | null;
  target_num?: string;
  number?: string;
}

/** The execution sheet is open while `visible` and `pkg` are both set. */
export interface ModalConfig {
  visible: boolean;
  pkg: TelecomOrderDraft | null;
  /** "prepaid", "postpaid", "unknown" or "none". */
  accountType?: string;
  /** The number that the order is for; without it the workspace's current one. */
  phoneData?: OrderPhone;
}

export type SetModalConfig = (config: SetStateAction<ModalConfig>) => void;

export const CLOSED_MODAL: ModalConfig = { visible: false, pkg: null };
