/*
 * Checks what is stored and reported for different kinds of thrown values, and how a notification
 * becomes an event of the app. The error tests write through the real storage module unless they
 * make it fail, and silence console.error, which saveRuntimeError calls after the write.
 */
import { toNotificationEvent } from "../../frame/notificationEvent";
import { storage } from "../../platform/storage";
import { setBootStage } from "./bootStage";
import { LAST_RUNTIME_ERROR_KEY, runtimeErrorReport, saveRuntimeError } from "./runtimeErrors";

// A row holds the thrown value, fields of the stored record and a part of the report. An Error's
// stack starts with its name and message, so "TypeError: boom" appears twice. The leading line
// break in the last two rows proves that a plain string or a missing error gets no "Error: "
// before it.
test.each([
  [new TypeError("boom"), { name: "TypeError", message: "boom" }, "TypeError: boom\n\nTypeError: boom\n"],
  [{ name: "NativeError", message: "no camera" }, { name: "NativeError" }, "NativeError: no camera"],
  ["plain text", { name: "Error", message: "plain text", stack: "" }, "\nplain text"],
  [undefined, { name: "Error", message: "Unknown error", stack: "" }, "\nUnknown error"],
])("the last runtime error is stored and reported: %s", async (error, record, report) => {
  const log = jest.spyOn(console, "error").mockImplementation(() => undefined);
  setBootStage("AppTree mounted");
  // Written to the same key as the next one, so the value read below shows that the later error
  // replaces the earlier.
  await saveRuntimeError("earlier", new Error("earlier"));
  await saveRuntimeError("global_error_handler", error, { isFatal: false });
  log.mockRestore();

  const stored = JSON.parse((await storage.getItem(LAST_RUNTIME_ERROR_KEY)) ?? "{}") as unknown;
  const source = { source: "global_error_handler", bootStage: "AppTree mounted", extra: { isFatal: false } };
  expect(stored).toMatchObject({ ...source, ...record });
  expect(runtimeErrorReport("global_error_handler", error)).toContain(report);
});

test("saveRuntimeError doesn't reject if the error can't be stored", async () => {
  const log = jest.spyOn(console, "error").mockImplementation(() => undefined);
  const write = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("full"));
  await expect(saveRuntimeError("global_error_handler", new Error("boom"))).resolves.toBeUndefined();
  write.mockRestore();
  log.mockRestore();
});

test.each([
  [{ operation_uid: " op-1 ", notificationId: 7 }, "notice", { id: "op-1", notificationId: "7" }],
  [
    { notification_id: "7", public_reference: 7123456789 },
    "notice",
    { id: "7", publicReference: "7123456789" },
  ],
  [{ type: "offer", image_url: "https://a/b.png" }, "notice", { id: "notice", type: "offer" }],
  [
    undefined,
    "",
    { id: "1000", title: "إشعار جديد", body: "", type: "info", date: "1970-01-01T00:00:01.000Z" },
  ],
])("a notification with %j becomes an event of the app", (data, identifier, event) => {
  // With a date of 0 the time passed as the second argument counts, so 1000 ms gives one second
  // after the epoch and, without any identifier, the id "1000". A date of 500 is used as it is.
  const notification = { identifier, title: null, body: null, data: data as never, date: 0 };
  expect(toNotificationEvent(notification, new Date(1000))).toMatchObject(event);
  expect(toNotificationEvent({ ...notification, date: 500 }).date).toBe("1970-01-01T00:00:00.500Z");
});
