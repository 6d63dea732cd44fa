/*
 * Rebuilds in storage and the sandbox what an interrupted sale on credit leaves behind, then
 * mounts the notice and confirms the sale as the agent would. The debt, the paid attempt and the
 * stored sale are each checked afterwards.
 */
import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { AppContext, type AppContextValue } from "../../../../frame/AppContext";
import { storage } from "../../../../platform/storage";
import { API } from "../../../../services/api";
import { openPaidAttempt, paidAttempt } from "../../../../services/paidAttempts";
import { signInToSandbox } from "../../../../services/testing/sandbox";
import { aggregateLedgerCustomers } from "../../../debts/model/summaries";
import { loadDebtLedger } from "../../../debts/store";
import { InterruptedSaleNotice } from "./InterruptedSaleNotice";

test("the debt of a sale during which the app was closed is recorded at the agent's word", async () => {
  const account = await signInToSandbox({ balance: 10_000 });
  // Both the attempt and the stored sale are kept under this scope, so it must equal the one the
  // notice derives from userInfo.
  const scope = `account:${account.unique_id}`;
  const userInfo = { unique_id: account.unique_id };
  await storage.setItem("@sarvo_user_info", JSON.stringify(userInfo));
  // What the earlier run left: an order that nobody saw end, and its debt.
  const order = ["recharge", "771234500", "recharge_standard", 1000];
  const body = { phone: "771234500", network: "ym", amount: 1000, rechargeMode: "recharge_standard" };
  await paidAttempt(scope, order, (client_trx_id) =>
    API.telecomRecharge({ ...body, expectedWalletAmount: 1020, client_trx_id }),
  );
  // The debt is the 1020 expected from the wallet, not the 1000 of the recharge.
  const debt = { customerName: "سالم", phone: "771234500", amount: 1020, serviceName: "سداد رصيد" };
  // Written straight to storage, past the in-memory store, so the notice has to read it as after a
  // restart.
  await storage.setItem(`@sarvo_credit_sale_under_way_v1:${scope}`, JSON.stringify({ order, debt }));

  render(
    <AppContext value={{ isDarkMode: true, userInfo } as AppContextValue}>
      <InterruptedSaleNotice />
    </AppContext>,
  );
  // One pattern spans the sale and the log line, so it matches only once the log lookup has come
  // back too.
  await screen.findByText(/على سالم 1,020 ر.ي.*آخر ما في سجل العمليات/s);
  fireEvent.click(screen.getByText("نُفذ، سجّل الدين"));
  await waitFor(async () =>
    expect(aggregateLedgerCustomers(await loadDebtLedger())).toMatchObject([{ name: "سالم", balance: 1020 }]),
  );
  // The attempt is forgotten last, after the stored sale is removed, so the check below needs no
  // wait.
  await waitFor(async () => expect(await openPaidAttempt(scope, order)).toBeNull());
  expect(await storage.getItem(`@sarvo_credit_sale_under_way_v1:${scope}`)).toBeNull();
});
