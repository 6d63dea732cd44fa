/*
 * Tests `SVTextField` with `replaceTextOnEntry` inside a form that owns the amount. The helpers
 * send focus, change and blur events to the field; the `output` element tells what the form has
 * received, and the field's own value tells what it draws. The two differ once the user has left
 * the field, because the amount then moves to the placeholder and the label.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import * as drawnText from "../platform/drawnText";
import { SVTextField } from "./SVTextField";

const onBlur = jest.fn();

function AmountForm() {
  const [amount, setAmount] = useState("");
  return (
    <>
      <SVTextField
        replaceTextOnEntry
        aria-label="المبلغ"
        placeholder="0"
        value={amount}
        onChangeText={setAmount}
        onBlur={onBlur}
      />
      <button onClick={() => setAmount("100")}>100</button>
      <output>{amount}</output>
    </>
  );
}

const field = () => screen.getByLabelText<HTMLInputElement>(/^المبلغ/);
const amount = () => screen.getByRole("status").textContent;
const enter = (value: string) => fireEvent.change(field(), { target: { value } });
const typeAndLeave = (value: string) => {
  act(() => field().focus());
  enter(value);
  act(() => field().blur());
};

beforeEach(() => void render(<AmountForm />));

test("the next entry replaces an amount that was left or filled in", () => {
  typeAndLeave("150");
  expect(amount()).toBe("150");
  expect(screen.getByLabelText<HTMLInputElement>("المبلغ 150").value).toBe("");
  enter("2");
  enter("20");
  expect(field().value).toBe("20");

  fireEvent.click(screen.getByText("100"));
  expect(screen.getByLabelText<HTMLInputElement>("المبلغ 100").value).toBe("");
  enter("3");
  expect(amount()).toBe("3");
});

test("backspace empties an amount that was left", () => {
  typeAndLeave("150");
  fireEvent.keyDown(field(), { key: "Backspace" });
  expect(amount()).toBe("");
});

test("keys that Android still adds to the old text empty the amount", () => {
  // The mock never calls back, so the input goes on as if Android still held the old "100".
  jest.spyOn(drawnText, "onTextDrawn").mockReturnValue(() => undefined);
  typeAndLeave("100");
  act(() => field().focus());
  // `typeAndLeave` has already called it once, which would satisfy the check below.
  onBlur.mockClear();
  // "1005" contains "1", "0", "0" in this order, so it counts as the old text with a key added,
  // not as a new amount.
  enter("1005");
  expect(amount()).toBe("");
  // The new text field doesn't have the focus.
  expect(onBlur).toHaveBeenCalled();
  // The replaced field has no old text to compare with, so this entry is taken as it is.
  enter("5");
  expect(amount()).toBe("5");
});
