import { randomBytes } from "node:crypto";

export type Region = "south" | "north";

export interface Account {
  id: number;
  unique_id: string;
  phone: string;
  password: string;
  name: string;
  business_name: string;
  region: Region;
  country: string;
  balance: number;
  /** A new device can sign in only after it was approved. */
  devicesWait: boolean;
}

export type NewAccount = Pick<Account, "phone" | "password" | "name"> & Partial<Account>;

const accounts: Account[] = [];

export function openAccount(details: NewAccount): Account {
  const account: Account = {
    id: 100001 + accounts.length,
    unique_id: `sv-${randomBytes(8).toString("hex")}`,
    business_name: details.name,
    region: "south",
    country: "ye",
    balance: 0,
    devicesWait: false,
    ...details,
  };
  accounts.push(account);
  return account;
}

export function allAccounts(): readonly Account[] {
  return accounts;
}

export function accountByPhone(phone: string): Account | undefined {
  return accounts.find((account) => account.phone === phone);
}

export function accountById(id: number): Account | undefined {
  return accounts.find((account) => account.id === id);
}

/** The `user` record of the sign-in and of the user refresh. */
export function userRecord(account: Account) {
  const { id, unique_id, name, business_name, balance, country, phone, region } = account;
  return {
    ...{ id, unique_id, name, business_name, balance, country, phone, region },
    status: "active",
    commission_type: "percent",
    commission_value: 2,
  };
}

/** A separate value for each account, for state that only one family of endpoints needs. */
export function perAccount<T>(create: (account: Account) => T): (account: Account) => T {
  const held = new WeakMap<Account, T>();
  return (account) => {
    const value = held.get(account) ?? create(account);
    held.set(account, value);
    return value;
  };
}
