/*
 * Checks the order and search of services, the remembered selection, the warm-up of the service
 * lists and the mapping of codes to pictures. Services are written as "currency/network" and
 * compared in the same form. The remembered lists are module state, so the warm-up test counts on
 * no earlier test having filled them.
 */
import { act, renderHook } from "@testing-library/react";
import { getCryptoLocalIconSource, normalizeCryptoIconSymbol } from "./coinPictures";
import { peekCryptoServices, warmCryptoServiceCatalogs } from "./rememberedServices";
import { filterCryptoServices, preferredCryptoService, sortCryptoServices } from "./serviceOrder";
import { useServiceChoice } from "./useServiceChoice";

const pairs = (...names: string[]) =>
  names.map((name) => {
    // A name without a slash gets an empty network.
    const [currency = "", network = ""] = name.split("/");
    return { currency, network, available: true };
  });
const namesOf = (services: readonly { currency: string; network: string }[]) =>
  services.map(({ currency, network }) => `${currency}/${network}`);

test("the most used coins come first, then the others by name", () => {
  // "usdt/bsc" is ranked regardless of case. ARB, ADA and XRP aren't on the popular lists, so ARB
  // follows the ranked networks of USDT, and ADA and XRP come last by name.
  const services = pairs("BTC/BTC", "USDT/ETH", "USDT/TRON", "XRP/XRP", "ADA/ADA", "USDT/ARB", "usdt/bsc");
  const sorted = ["USDT/TRON", "usdt/bsc", "USDT/ETH", "USDT/ARB", "BTC/BTC", "ADA/ADA", "XRP/XRP"];
  expect(namesOf(sortCryptoServices(services))).toEqual(sorted);
  expect(namesOf(filterCryptoServices(services, " tr "))).toEqual(["USDT/TRON"]);
  expect(filterCryptoServices(services, " ")).toHaveLength(7);
  expect(preferredCryptoService(services.map((service) => ({ ...service, available: false })))).toBeNull();
});

test("if the selected pair is no longer offered, no other one is selected", () => {
  const { result, rerender } = renderHook(({ services }) => useServiceChoice(services), {
    initialProps: { services: pairs("BTC/BTC", "USDT/ETH") },
  });
  // Turns the choice into a list, so that no selection reads as an empty one.
  const selected = () => namesOf(result.current[0] ? [result.current[0]] : []);
  expect(selected()).toEqual(["USDT/ETH"]);
  // USDT is still offered, but on another network. Switching to it silently could send money over
  // a network the user never chose.
  rerender({ services: pairs("BTC/BTC", "USDT/TRON") });
  expect(selected()).toEqual([]);
  act(() => result.current[1](pairs("BTC/BTC")[0]!));
  expect(selected()).toEqual(["BTC/BTC"]);
});

test("two warm-ups at the same time load each list once, and the next one loads what has failed", async () => {
  const load = jest.fn(async (kind: string) => {
    // Only the send list fails. The deposit list must be remembered all the same, and the warm-up
    // must not reject.
    if (kind === "send") throw new Error("offline");
    return pairs("BTC/BTC");
  });
  await Promise.all([warmCryptoServiceCatalogs(load), warmCryptoServiceCatalogs(load)]);
  expect(load.mock.calls).toEqual([["deposit"], ["send"]]);
  load.mockImplementation(async () => pairs("USDT/ETH"));
  await warmCryptoServiceCatalogs(load);
  // Skips the two calls of the first round: deposit is already remembered, so only send is loaded
  // again.
  expect(load.mock.calls.slice(2)).toEqual([["send"]]);
  expect(namesOf([...peekCryptoServices("send")])).toEqual(["USDT/ETH"]);
});

// The same code can differ by kind: TRON has a picture as a network but not as a currency.
// "constructor" makes sure that a name every object inherits isn't taken for a picture.
test.each([
  ["TRON", "network", "TRX", true],
  ["BSC", "network", "BNB", true],
  ["XBT", "network", "XBT", false],
  ["XBT", "currency", "BTC", true],
  ["TRON", "currency", "TRON", false],
  [" usdt ", "currency", "USDT", true],
  ["constructor", "currency", "CONSTRUCTOR", false],
  ["", "currency", "", false],
] as const)("%j as a %s is drawn as %j", (code, kind, symbol, hasPicture) => {
  expect(normalizeCryptoIconSymbol(code, kind)).toBe(symbol);
  expect(getCryptoLocalIconSource(code, kind) !== undefined).toBe(hasPicture);
});
