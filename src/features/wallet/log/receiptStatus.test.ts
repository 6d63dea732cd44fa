/*
 * Runs getLocalStatusKey on small records, one for each rule and for the order between rules: the
 * remote status beats the local one, and a failure text or provider code overrides a local
 * "success".
 */
import { getLocalStatusKey } from "./receiptStatus";

it.each([
  [{ remoteStatus: " REFUNDED", status: "success" }, "refunded"],
  [{ status: "success", statusText: "الطلب قيد التنفيذ" }, "pending"],
  [{ status: "cancelled", statusText: "فشل" }, "cancelled"],
  [{ status: "review" }, "review"],
  [{ status: "success", providerRC: 0 }, "failed"],
  [{ status: "success", providerRC: "1" }, "success"],
  [{ status: "success", responseMessage: "Declined by provider" }, "failed"],
  [{}, "success"],
])("the receipt of %j shows the status %s", (operation, key) => {
  expect(getLocalStatusKey(operation)).toBe(key);
});
