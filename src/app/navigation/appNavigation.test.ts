/*
 * Drives the object from `createAppNavigation` without drawing anything, and reads the results
 * from its store, its current route and the return values of the back functions. Each test opens
 * its own navigation, so stacks, handlers and accounts don't leak between them. The last test also
 * runs a real `payOnce`, because a new outcome blocks `goBack`.
 */
import { payOnce } from "../../frame/payOnce";
import { createAppNavigation } from "./appNavigation";
import { HOME_ROUTE } from "./routeStack";

// The last test depends on how long the real `isOutcomeNew` stays true.
jest.unmock("../../ui/justShown");

const open = () => createAppNavigation((name) => [HOME_ROUTE, "Games", "SMS"].includes(name));

test("two calls in one event build on each other, and unknown names change nothing", () => {
  const { navigation, store } = open();
  navigation.navigate("Games");
  navigation.navigate("SMS");
  navigation.openDrawer();
  // "Crypto" isn't among the names that `open` accepts, so `navigate` stops before `moveTo` and
  // the drawer stays open.
  navigation.navigate("Crypto");
  expect(store.snapshot()).toEqual({ stack: [HOME_ROUTE, "Games", "SMS"], isDrawerOpen: true });
  // "SMS" is already on top, so the stack stays equal, but `moveTo` still closes the drawer.
  navigation.navigate("SMS");
  expect(store.snapshot()).toEqual({ stack: [HOME_ROUTE, "Games", "SMS"], isDrawerOpen: false });
});

test("the phone's back button first closes the drawer, then leaves the route", () => {
  const { navigation, store, pressHardwareBack } = open();
  navigation.navigate("Games");
  navigation.openDrawer();
  expect(pressHardwareBack()).toBe(true);
  expect(store.snapshot()).toEqual({ stack: [HOME_ROUTE, "Games"], isDrawerOpen: false });
  expect(pressHardwareBack()).toBe(true);
  expect(navigation.getCurrentRoute()).toBe(HOME_ROUTE);
  expect(pressHardwareBack()).toBe(false);
});

test("only the current route's back handlers are called, newest first, until one returns exactly true", () => {
  const warn = jest.spyOn(console, "warn").mockImplementation(() => undefined);
  const { navigation } = open();
  const asked: string[] = [];
  // A handler belongs to the route that is current when it is registered. "home" is therefore not
  // asked while "Games" is open.
  const layer = (name: string, result: unknown) =>
    navigation.registerBackHandler(() => {
      asked.push(name);
      if (result instanceof Error) throw result;
      return result;
    });

  layer("home", true);
  navigation.navigate("Games");
  layer("older", true);
  layer("truthy", 1);
  const removeNewest = layer("broken", new Error("broken"));

  expect(navigation.goBack()).toBe(true);
  // "broken" throws, which counts as not handled, and 1 isn't exactly true, so the press passes on
  // to "older", which ends the search.
  expect(asked).toEqual(["broken", "truthy", "older"]);
  expect(navigation.getCurrentRoute()).toBe("Games");
  expect(warn).toHaveBeenCalledWith("Navigation back layer failed:", expect.any(Error));
  removeNewest();
  // A second removal finds no layer with its token and must not take another handler away.
  removeNewest();
  asked.length = 0;
  navigation.goBack();
  expect(asked).toEqual(["truthy", "older"]);
  warn.mockRestore();
});

test("the back button on the sign-in screen only calls its handler and leaves the hidden route open", () => {
  const { navigation, pressBackOutsideRoutes } = open();
  navigation.navigate("Games");
  let isRegistering = false;
  // Registered while "Games" is current, yet called, since outside the routes the handlers aren't
  // filtered by owner.
  navigation.registerBackHandler(() => isRegistering);
  expect(pressBackOutsideRoutes()).toBe(false);
  expect(navigation.getCurrentRoute()).toBe("Games");
  isRegistering = true;
  expect(pressBackOutsideRoutes()).toBe(true);
});

test("the same account returns to its last screen, and another one starts at home", () => {
  const { navigation, enterAs } = open();
  // No account was set before this, so the stack isn't reset.
  enterAs("account:1");
  navigation.navigate("Games");
  enterAs("account:1");
  expect(navigation.getCurrentRoute()).toBe("Games");
  enterAs("account:2");
  expect(navigation.getCurrentRoute()).toBe(HOME_ROUTE);
});

test("the back button does nothing just after an order's outcome has appeared", async () => {
  const { navigation } = open();
  navigation.navigate("Games");
  await payOnce({
    scope: "account:back",
    service: "music",
    summary: { what: "أغنية", price: "700 ر.ي" },
    request: {},
    send: async () => ({ success: true }),
    show: () => true,
  });
  // True means the press is used up, so the phone doesn't act on it either, although the route
  // stays.
  expect(navigation.goBack()).toBe(true);
  expect(navigation.getCurrentRoute()).toBe("Games");
  // Real time has to pass here until the outcome no longer counts as new.
  await new Promise((resolve) => setTimeout(resolve, 650));
  navigation.goBack();
  expect(navigation.getCurrentRoute()).toBe(HOME_ROUTE);
});
