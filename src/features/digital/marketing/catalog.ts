/*
 * Turns the server's untyped list of platforms and services into typed records that the screens
 * can show without further checks. Entries without a usable id are dropped, and the remaining
 * fields are converted one by one, so one bad entry doesn't cost the whole list. The stored copy
 * of the catalogue is read through the same function as a list from the server.
 */
import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asList, isRecord, type Values } from "../../../lib/values";

/** Sent back to the server with the type that it had. */
export type ServerId = string | number;

export interface SmmService {
  id: ServerId;
  name: string;
  description: string;
  /** The minimum and maximum quantity of an order. */
  min: number;
  max: number;
  pricePer1000YER: number;
  refill: boolean;
  cancel: boolean;
}

/** One platform with the services that are sold on it. */
export interface SmmCategory {
  id: string;
  name: string;
  slug: string;
  icon: string;
  services: readonly SmmService[];
}

/**
 * Refuses the empty string, 0 and NaN as well as other types; the text "0" passes.
 */
export const isServerId = (value: unknown): value is ServerId =>
  (typeof value === "string" || typeof value === "number") && Boolean(value);

export function readSmmCategories(value: unknown): SmmCategory[] {
  // A platform stays in the list even if none of its services could be read.
  return asList(value)
    .filter(isRecord)
    .filter(({ id }) => isServerId(id))
    .map((category) => ({
      id: text(category.id),
      name: text(category.name),
      slug: text(category.slug),
      icon: text(category.icon),
      services: asList(category.services).flatMap(readService),
    }));
}

/**
 * Returns a list of one or none, so that `flatMap` leaves out the services that can't be read.
 */
function readService(value: unknown): SmmService[] {
  if (!isRecord(value) || !isServerId(value.id)) return [];
  const { id, name, description, pricePer1000YER, refill, cancel } = value;
  return [
    {
      id,
      name: text(name),
      description: text(description),
      ...readLimits(value),
      pricePer1000YER: toNumber(pricePer1000YER),
      refill: refill === true,
      cancel: cancel === true,
    },
  ];
}

function readLimits(service: Values): Pick<SmmService, "min" | "max"> {
  // Keeps 1 <= min <= max: limits of 0 and 0 become 1 and 1, and a minimum of 100 with a maximum
  // of 50 becomes 100 and 100.
  const min = Math.max(1, toNumber(service.min));
  return { min, max: Math.max(min, toNumber(service.max)) };
}
