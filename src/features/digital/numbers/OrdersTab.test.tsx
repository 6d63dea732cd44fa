/*
 * Runs the order list with the real studio and a mocked API, from automatic checks through their
 * end to a check by hand. The server first answers that the code is still awaited, and the test
 * moves fake time past the last automatic check. Only then does the mock return a code.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { useEffect } from "react";
import { AppContext, type AppContextValue } from "../../../frame/AppContext";
import { API } from "../../../services/api";
import { VIRTUAL_NUMBERS_CATALOG } from "./catalog";
import { OrdersTab } from "./OrdersTab";
import { useVirtualNumberStudio } from "./studio/useVirtualNumberStudio";

function Screen() {
  const studio = useVirtualNumberStudio(VIRTUAL_NUMBERS_CATALOG);
  const { setTab } = studio;
  // Depends on `setTab` alone. With `studio` as the dependency, each new studio object would run
  // the effect again.
  useEffect(() => setTab("orders"), [setTab]);
  return <OrdersTab studio={studio} />;
}

test("once the app has stopped checking for a code, the number's row says so, and a press on it checks", async () => {
  jest.useFakeTimers();
  const order = { id: "1", status: "waiting_sms", countryName: "مصر" };
  jest.spyOn(API, "virtualNumbersOrders").mockResolvedValue({ success: true, orders: [order] });
  const ask = jest.spyOn(API, "virtualNumbersRefresh").mockResolvedValue({ success: true, order });
  render(
    <AppContext value={{ userInfo: { phone: "771234567" } } as unknown as AppContextValue}>
      <Screen />
    </AppContext>,
  );
  const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  await wait(60_000);
  expect(screen.getByText("بانتظار الكود")).toBeTruthy();
  await wait(600_000);
  // Counts from the first render, so the eight requests cover all 660 s.
  expect(ask).toHaveBeenCalledTimes(8);

  // Set before the press, so that the request it causes is the one that brings the code.
  ask.mockResolvedValue({ success: true, order: { ...order, status: "received", smsCode: "123456" } });
  fireEvent.click(screen.getByText("اضغط لفحص الكود"));
  await wait(1000);
  // `getByText` fails on two matches, so this also checks that the row leaves the code to the
  // card.
  expect(screen.getByText("123456")).toBeTruthy();
  expect(screen.queryByText("اضغط لفحص الكود")).toBeNull();
  jest.useRealTimers();
});
