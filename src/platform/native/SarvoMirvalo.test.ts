/*
 * Checks the address that the checkout opens, how long `presentAsync` stays pending, and which
 * configured pages count as available. `openLink` is mocked, so no window opens. The tests change
 * the shared `buildSettings`, and `afterEach` puts the original page back.
 */
import { buildSettings } from "../buildSettings";
import { openLink } from "../links";

// The phone's version. Without the file extension, tests get the browser's.
const { SarvoMirvalo } = jest.requireActual<typeof import("./SarvoMirvalo")>("./SarvoMirvalo.ts");

jest.mock("../links", () => ({ openLink: jest.fn(async () => undefined) }));

const page = buildSettings.checkoutPage;
afterEach(() => {
  buildSettings.checkoutPage = page;
});

it("opens the checkout page with the token and resolves when the user returns", async () => {
  buildSettings.checkoutPage = "https://pay.example/checkout?shop=7";
  const closed = jest.fn();
  const presented = SarvoMirvalo.presentAsync({ token: "a+b&c", environment: "prod" }).then(closed);
  // The timer fires after the promise callbacks that are already waiting, so `openLink` has been
  // called before the checks below.
  await new Promise((resolve) => setTimeout(resolve));
  // The page's own query must survive. Unencoded, the "&" would end the token early and the "+"
  // could be read as a space.
  expect(openLink).toHaveBeenCalledWith("https://pay.example/checkout?shop=7&token=a%2Bb%26c");
  expect(closed).not.toHaveBeenCalled();
  document.dispatchEvent(new Event("visibilitychange"));
  await presented;
});

// Only an `https:` address makes the checkout available; an empty or `http:` one doesn't.
it.each([
  ["", false],
  ["http://pay.example/checkout", false],
  ["https://pay.example/checkout", true],
])("with the checkout page %p, isAvailableAsync returns %p", async (checkoutPage, isAvailable) => {
  buildSettings.checkoutPage = checkoutPage;
  expect(await SarvoMirvalo.isAvailableAsync()).toBe(isAvailable);
});
