/*
 * Works out the next list of open routes from the current one, without changing the array it is
 * given. Push, pop and tab switch start from the home stack if they get null or an empty list.
 * When nothing changes they return the very array they got, so a caller can tell by identity that
 * there was no move.
 */
import { ownValue } from "../../lib/values";

/** The ordered route names, the current one last. Never empty, no route twice. */
export type RouteStack = readonly string[];

export const HOME_ROUTE = "الرئيسية";
const MAX_STACK_LENGTH = 32;

export const MAIN_TAB_ROUTE_BY_ID = {
  home: HOME_ROUTE,
  telecom: "الاتصالات",
  services: "الخدمات",
  settings: "الإعدادات والأمان",
} as const;

export type MainTabId = keyof typeof MAIN_TAB_ROUTE_BY_ID;

const HOME_STACK: RouteStack = [HOME_ROUTE];

const orHome = (stack: RouteStack | null | undefined) => (stack?.length ? stack : HOME_STACK);

export function createNavigationStack(route?: string): RouteStack {
  return [route || HOME_ROUTE];
}

/** If the route is already in the stack, this closes all routes above it. */
export function pushNavigationRoute(given: RouteStack | null | undefined, route?: string): RouteStack {
  const stack = orHome(given);
  const name = route || HOME_ROUTE;
  const position = stack.lastIndexOf(name);
  // `orHome` rules out an empty stack, so the -1 for a route that isn't open can't equal the last
  // index.
  if (position === stack.length - 1) return stack;
  // With A, B, C open, pushing B finds position 1 and leaves A, B.
  if (position >= 0) return stack.slice(0, position + 1);
  // A 33rd route pushes out the oldest one, which may be home; `popNavigationRoute` still ends at
  // home.
  return [...stack, name].slice(-MAX_STACK_LENGTH);
}

export function popNavigationRoute(given: RouteStack | null | undefined): RouteStack {
  const stack = orHome(given);
  if (stack.length > 1) return stack.slice(0, -1);
  // A lone route other than home, such as a tab set by `switchMainTab`, gives way to home instead
  // of staying.
  return stack[0] === HOME_ROUTE ? stack : HOME_STACK;
}

export function switchMainTab(given: RouteStack | null | undefined, tabId: string): RouteStack {
  const stack = orHome(given);
  const route = getRouteForMainTab(tabId);
  return stack.length === 1 && stack[0] === route ? stack : [route];
}

export function canPopNavigationRoute(given: RouteStack | null | undefined): boolean {
  const stack = orHome(given);
  return stack.length > 1 || stack[0] !== HOME_ROUTE;
}

export function getRouteForMainTab(tabId: string): string {
  // An unknown tab id leads home.
  return ownValue<string>(MAIN_TAB_ROUTE_BY_ID, tabId) ?? HOME_ROUTE;
}

export function currentRoute(stack: RouteStack): string {
  return stack.at(-1) ?? HOME_ROUTE;
}
