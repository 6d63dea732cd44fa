/*
 * Renders the whole app and checks the order in which its parts first read the storage.
 */
import { render, waitFor } from "@testing-library/react";
import { storage } from "../platform/storage";
import { App } from "./App";

// Loads a font file, which isn't possible in a test.
jest.mock("../platform/flagFont", () => ({}));
jest.mock("../features/updates/ota/OtaEngine", () => ({
  OtaEngine: () => null,
  OtaAcceptanceProbe: () => null,
}));

test("the sign-in is read before the maintenance and the updater use the storage", async () => {
  const read = jest.spyOn(storage, "getItem");
  render(<App />);
  // Reads of other keys are left out. A second read of one of these three would make the list too
  // long and fail the test.
  const order = () =>
    read.mock.calls
      .map(([key]) => key)
      .filter((key) => /user_info|storage_maintenance|native_update_info/.test(key));
  await waitFor(() => expect(order()).toHaveLength(3));
  expect(order()).toEqual(["@sarvo_user_info", "@sarvo_storage_maintenance_v1", "@sarvo_native_update_info"]);
});
