/*
 * Runs the contact name hook and the debt warning hook against the sandbox platform, whose
 * settings, storage and vibration list are shared by these tests. Each test sets the state that it
 * needs before it renders a hook, then changes the entered number by rendering again. Some results
 * are awaited, while others are checked at once because they must not lag behind the number.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { createElement, type PropsWithChildren } from "react";
import { AppContext, type AppContextValue } from "../../../frame/AppContext";
import { storage } from "../../../platform/storage";
import {
  changeSandboxSettings,
  sandboxRecords,
  sandboxSettings,
} from "../../../platform/web/sandboxControls";
import { addDebtItem, addPayment } from "../../debts/store";
import { useTelecomContactName } from "./useTelecomContactName";
import { useTelecomDebtWarning } from "./useTelecomDebtWarning";

/**
 * Gives pending reads 20 ms to finish. The tests use it before they check that nothing happened,
 * as there is no change to wait for.
 */
const settled = () => act(() => new Promise((resolve) => setTimeout(resolve, 20)));

beforeEach(() => {
  // The debt test counts vibrations from zero.
  sandboxRecords.vibrations.length = 0;
});

describe("the contact's name", () => {
  const nameOf = (phone: string) => renderHook(useTelecomContactName, { initialProps: phone });

  test("is only shown for a complete number, and disappears with it", async () => {
    changeSandboxSettings({ contactsPermission: "granted" });
    const { result, rerender } = nameOf("77123456");
    await settled();
    expect(result.current.contactName).toBe("");

    rerender("771234567");
    await waitFor(() => expect(result.current.contactName).toBe("أحمد الحداد"));
    rerender("781111111");
    // Checked without waiting, so that the old name can't stay beside a new number while that one
    // is looked up.
    expect(result.current.contactName).toBe("");

    // The name must be found although the number is written with its country code here, and its
    // outer spaces must go.
    act(() => result.current.rememberContactName("+967 781111111", " عميل جديد "));
    expect(result.current.contactName).toBe("عميل جديد");
  });

  test("is not looked up, nor asked for, without the permission", async () => {
    changeSandboxSettings({ contactsPermission: "undetermined" });
    const { result } = nameOf("771234567");
    await settled();
    expect(result.current.contactName).toBe("");
    expect(sandboxSettings().contactsPermission).toBe("undetermined");
  });
});

test("the number of a customer who owes money shows a warning each time it is entered", async () => {
  const userInfo = { unique_id: "agent-1" };
  const app = { userInfo } as AppContextValue;
  const wrapper = ({ children }: PropsWithChildren) => createElement(AppContext, { value: app }, children);
  await storage.setItem("@sarvo_user_info", JSON.stringify(userInfo));
  const sale = { ownerKey: "account:agent-1", customerName: "سالم", phone: "733111222", amount: 1250.5 };
  await addDebtItem({ ...sale, sourceId: "5000000001" });

  // A large book takes long to read.
  const read = jest.spyOn(storage, "getItem");
  const { result, rerender } = renderHook((phone: string) => useTelecomDebtWarning(phone, phone), {
    initialProps: "73311122",
    wrapper,
  });
  await settled();
  // Eight digits are one short of a number, so the debts must not have been read yet.
  expect(read).not.toHaveBeenCalled();
  // The second round enters the same number again and expects a second vibration, so a warning
  // can't be given just once per number.
  for (const warnings of [1, 2]) {
    rerender("733111222");
    await waitFor(() => expect(sandboxRecords.vibrations).toHaveLength(warnings));
    rerender("771234567");
    expect(result.current).toBeNull();
  }
  rerender("733111222");
  // There is no wait before this check: on the third entry the debt must already be known.
  expect(result.current).toEqual({
    customerKey: "سالم",
    name: "سالم",
    total: 1250.5,
    message: "تنبيه: العميل (سالم) عليه دين إجمالي: 1,250.5\u00a0ريال",
  });

  await act(() => addPayment({ ownerKey: "account:agent-1", customerName: "سالم", amount: 1250.5 }));
  // The payment equals the whole debt, so the warning goes while the number stays entered.
  expect(result.current).toBeNull();
});
