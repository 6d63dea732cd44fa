/*
 * Checks how ids are trimmed and encoded into scopes, and that users without one are told apart by
 * object identity.
 */
import { getAccountScope, isPersistentAccountScope } from "./accountScope";

it("an account's scope has its id, and each user without an id gets a scope of its own", () => {
  expect(getAccountScope({ unique_id: " A b/7 " })).toBe("account:A%20b%2F7");
  expect(getAccountScope({ unique_id: 42 })).toBe("account:42");
  expect(getAccountScope(null)).toBe("unbound");

  // Equal contents, but two objects. The expected numbers need the module's count to start at zero
  // here.
  const [first, second] = [{ name: "" }, { name: "" }];
  expect([first, second, first].map(getAccountScope)).toEqual(["unbound:1", "unbound:2", "unbound:1"]);
  expect(["account:1", "unbound", "unbound:1"].map(isPersistentAccountScope)).toEqual([true, false, false]);
});
