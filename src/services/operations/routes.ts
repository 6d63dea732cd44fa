import { text } from "../../lib/text";

export type OperationRoute = "north" | "south" | "";

const knownRoutes = new Map<string, OperationRoute>();

export function readRoute(value: unknown): OperationRoute {
  const route = text(value).toLowerCase();
  return route === "north" || route === "south" ? route : "";
}

/** Server rows often lack the order's route. Once it is known, it is used for all later rows of the order. */
export function rememberRoute(reference: string, route: OperationRoute): void {
  if (reference && route) knownRoutes.set(reference, route);
}

export function rememberedRoute(reference: string): OperationRoute {
  return knownRoutes.get(reference) ?? "";
}
