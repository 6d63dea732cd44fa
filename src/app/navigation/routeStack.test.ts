/*
 * Checks the pure functions of the route stack, which take a stack and return the next one. Where
 * nothing changes they must return the same array, as `goBack` in appNavigation.ts compares by
 * identity to see whether a route was left.
 */
import {
  HOME_ROUTE as home,
  canPopNavigationRoute,
  createNavigationStack,
  popNavigationRoute,
  pushNavigationRoute,
  switchMainTab,
} from "./routeStack";

test.each([
  ["opens a new route on top", [home, "A"], "B", [home, "A", "B"]],
  ["goes back to a route that is open already", [home, "A", "B"], "A", [home, "A"]],
  ["starts at home without a stack", [], "A", [home, "A"]],
])("push %s", (_, stack, route, expected) => {
  expect(pushNavigationRoute(stack, route)).toEqual(expected);
});

test("a push of the current route returns the same stack", () => {
  const stack = [home, "B"];
  expect(pushNavigationRoute(stack, "B")).toBe(stack);
});

test("the oldest routes are removed from a full stack, and its last route leads home", () => {
  let stack = createNavigationStack();
  // Home and 32 pushes make 33 routes, one more than fits, so home itself drops out at the bottom.
  for (let number = 1; number <= 32; number++) stack = pushNavigationRoute(stack, `route ${number}`);
  expect(stack).toHaveLength(32);
  expect(stack[0]).toBe("route 1");

  for (let number = 1; number <= 31; number++) stack = popNavigationRoute(stack);
  expect(stack).toEqual(["route 1"]);
  // A single route can still be popped if it isn't home; the pop then puts home in its place.
  expect(canPopNavigationRoute(stack)).toBe(true);
  stack = popNavigationRoute(stack);
  expect(stack).toEqual([home]);
  expect(popNavigationRoute(stack)).toBe(stack);
  expect(canPopNavigationRoute(stack)).toBe(false);
});

// "toString" is a name that plain objects inherit, so it must count as an unknown tab and lead
// home.
test.each([
  ["settings", ["الإعدادات والأمان"]],
  ["toString", [home]],
])("picking the tab %s leaves every other route", (tab, expected) => {
  expect(switchMainTab([home, "A", "B"], tab)).toEqual(expected);
});
