/*
 * Checks which addresses are accepted, and that opening one stops at the first step that fails:
 * the address itself, the question whether an app can open it, then the opening.
 */
import * as links from "../platform/links";
import { normalizeExternalHttpUrl, openExternalHttpUrl } from "./externalAddress";

/**
 * The part before the first "x" has 14 characters, so this is exactly 2048 long, the last length
 * accepted.
 */
const longest = `https://a.com/${"x".repeat(2048 - 14)}`;

test.each([
  ["  HTTPS://Example.COM ", "https://example.com/"],
  ["http://example.com/a?b=1#c", "http://example.com/a?b=1#c"],
  [longest, longest],
  [`${longest}x`, null],
  ["ftp://example.com", null],
  ["mailto:someone@example.com", null],
  ["javascript:alert(1)", null],
  ["https://", null],
  ["example.com", null],
  ["", null],
  [undefined, null],
])("the address of %p is %p", (value, address) => {
  expect(normalizeExternalHttpUrl(value)).toBe(address);
});

test("an address is only opened if it is valid and an app can open it", async () => {
  const canOpen = jest.spyOn(links, "canOpenLink");
  const open = jest.spyOn(links, "openLink").mockResolvedValue(undefined);

  expect(await openExternalHttpUrl("tel:777123456")).toBe(false);
  expect(canOpen).not.toHaveBeenCalled();

  // A question that fails counts as a "no" and doesn't reach the caller as an error.
  canOpen.mockRejectedValueOnce(new Error("not allowed to ask"));
  expect(await openExternalHttpUrl("https://example.com")).toBe(false);
  expect(open).not.toHaveBeenCalled();

  canOpen.mockResolvedValueOnce(true);
  expect(await openExternalHttpUrl(" https://example.com")).toBe(true);
  expect(open).toHaveBeenCalledWith("https://example.com/");
});
