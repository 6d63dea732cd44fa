/*
 * Runs raw server rows through the real normalizer and then the rendered list, so amount, sign and
 * status wording are checked together. The third row has a successful status but a failed remote
 * one, and expects the remote one to win.
 */
import { render, screen } from "@testing-library/react";
import { plain } from "../../../lib/testing/plain";
import { normalizeServerOperation } from "../../../services/operations/ledger";
import { HomeActivity } from "./HomeActivity";

test.each([
  [{ kind: "debit", amount: "1,500.00", status: "Success" }, "\u22121,500 ر.ي", "ناجحة"],
  [{ kind: "refund", amount: 2500.5, status: "refunded" }, "+2,500.5 ر.ي", "مسترجعة"],
  [{ kind: "adjust", amount: 50, status: "success", remoteStatus: "failed" }, "50 ر.ي", "فاشلة"],
  [{ kind: "debit", asset_code: "MPT", asset_units: 30 }, "\u221230 نقطة", "معلقة"],
])("the operation %j is shown as %s, %s", (row, amount, status) => {
  // A row without a target would show its status label there too, and getByText fails on two
  // matches.
  const items = [normalizeServerOperation({ ...row, target: "771234567" })];
  const { container } = render(<HomeActivity items={items} onOpenAll={() => {}} />);
  const shown = plain(container.textContent);
  expect(shown).toContain(amount);
  expect(screen.getByText(status)).toBeTruthy();
});
