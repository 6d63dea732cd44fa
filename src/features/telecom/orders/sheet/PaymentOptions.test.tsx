/*
 * Checks that the payment switches ignore a press that comes as soon as they appear and obey one
 * that comes later.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { PaymentOptions } from "./PaymentOptions";
import type { OrderSheet } from "./useOrderSheet";

// The delay under test depends on this module, so the real one has to run here.
jest.unmock("../../../../ui/justShown");

test("the second press on a package doesn't choose who pays for it", () => {
  jest.useFakeTimers();
  const togglePayFromMobile = jest.fn();
  const toggleDebt = jest.fn();
  const order = { isSimPaymentOffered: true };
  // With isPaidFromSim left undefined, both switches are rendered and off, so an accepted press
  // asks for true.
  const sheet = { order, credit: {}, togglePayFromMobile, toggleDebt } as unknown as OrderSheet;
  render(<PaymentOptions isDarkMode sheet={sheet} />);
  const pressBoth = () => screen.getAllByRole("switch").forEach((option) => fireEvent.click(option));

  pressBoth();
  expect(togglePayFromMobile).not.toHaveBeenCalled();
  expect(toggleDebt).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(700));
  pressBoth();
  expect(togglePayFromMobile).toHaveBeenCalledWith(true);
  expect(toggleDebt).toHaveBeenCalledWith(true);
  jest.useRealTimers();
});
