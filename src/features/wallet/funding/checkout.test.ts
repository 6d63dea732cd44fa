/*
 * Checks that the native checkout opens just for a matching module and a valid session. Each row
 * replaces parts of a complete module or session and names the expected error, or null if the
 * checkout should open once.
 */
import { getNativeModule } from "../../../platform/nativeModules";
import { presentMirvaloPayment } from "./checkout";

jest.mock("../../../platform/nativeModules");

/**
 * The token has the greatest length accepted, so the row with 8193 characters is one too long.
 */
const SESSION = { token: "t".repeat(8192), environment: "prod" };
const UNAVAILABLE = "PAYMENT_NATIVE_UNAVAILABLE";
const INVALID = "PAYMENT_SESSION_INVALID";

it.each([
  ["a module of the right contract", {}, {}, null],
  ["no module", null, { token: "" }, UNAVAILABLE],
  ["a module of an older contract", { checkoutContractVersion: 1 }, {}, UNAVAILABLE],
  ["a module that is not sure", { isAvailableAsync: async () => "yes" }, {}, UNAVAILABLE],
  ["a token that is too long", {}, { token: "t".repeat(8193) }, INVALID],
  ["a blank token", {}, { token: " " }, INVALID],
  ["a test session", {}, { environment: "test" }, INVALID],
])("opens the checkout only with a valid module and session: %s", async (_case, module, session, refusal) => {
  const presentAsync = jest.fn();
  const complete = {
    checkoutContractVersion: 2,
    isAvailableAsync: async () => true,
    presentAsync,
    ...module,
  };
  // A null module stays null here, as in a build without the native part.
  jest.mocked(getNativeModule).mockReturnValue((module && complete) as never);
  const opened = presentMirvaloPayment({ ...SESSION, ...session });
  if (refusal) await expect(opened).rejects.toThrow(refusal);
  else await opened;
  expect(presentAsync).toHaveBeenCalledTimes(refusal ? 0 : 1);
});
