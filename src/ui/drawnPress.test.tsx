/*
 * Fires presses, keys and text in one batch, before React can draw, and checks what the handlers
 * then see and in which order they run. `Form` records each payment in `paid` as "amount/stored",
 * so an entry tells whether its handler came from the latest drawing and whether the effects of
 * that drawing had run. An event that is called directly is drawn at once; only those passed to
 * `together` share a batch.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { useEffect, useRef, useState } from "react";
import { Text } from "react-native";
import { SVPressable, type SVPressableProps } from "./SVPressable";
import { SVSafeModal } from "./SVSafeModal";
import { SVTextInput } from "./SVTextInput";

jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, right: 0, bottom: 0, left: 0 }),
}));

const paid: string[] = [];

function Button({ name, ...props }: SVPressableProps & { name: string }) {
  return (
    <SVPressable {...props}>
      <Text>{name}</Text>
    </SVPressable>
  );
}

/** Its handlers read both the last drawing and what an effect has stored after it. */
function Form() {
  const [amount, setAmount] = useState("100");
  // Lags behind `amount` until the effect has run. After 100 was changed to 1000, a handler that
  // runs between the drawing and its effect would record "1000/100".
  const stored = useRef("");
  useEffect(() => {
    stored.current = amount;
  }, [amount]);
  const pay = () => paid.push(`${amount}/${stored.current}`);
  return (
    <>
      <Button name="pay" mustHaveSeen="price" onPress={pay} disabled={amount === ""} />
      <SVTextInput value={amount} onChangeText={setAmount} onSubmitEditing={amount ? pay : undefined} />
      <Button name="add a zero" onPress={() => setAmount(`${amount}0`)} />
      {amount.length < 4 && <Button name="pay less" onPress={pay} />}
    </>
  );
}

const type = (value: string) => () => fireEvent.change(screen.getByRole("textbox"), { target: { value } });
const done = () => fireEvent.keyDown(screen.getByRole("textbox"), { key: "Enter" });
const press = (name: string) => () => fireEvent.click(screen.getByText(name));
const back = () => fireEvent.keyUp(document, { key: "Escape" });
const enter = (name: string) => () => {
  const key = { key: "Enter" };
  fireEvent.keyDown(screen.getByText(name), key);
  fireEvent.keyUp(screen.getByText(name), key);
};

/** React draws after the last event, as on a phone whose JavaScript thread was busy. */
function together(events: (() => void)[]): void {
  // Updates made inside a React event handler are batched until it returns. So all events fire
  // within this one click, and the form is drawn only after the last.
  const { getByTestId, unmount } = render(
    <div data-testid="busy" onClick={() => events.forEach((event) => event())} />,
  );
  fireEvent.click(getByTestId("busy"));
  unmount();
}

// Text cancels a waiting payment but not a waiting "add a zero": 10, add a zero, then 2 gives 20.
// In the row before it, the first payment is cancelled by the 1, which then becomes 10 and is paid
// once. Typing 1000 removes "pay less", so its waiting press is dropped and must not block the
// "pay" behind it.
test.each([
  { events: [type("1000"), press("pay")], pays: ["1000/1000"] },
  { events: [type("1000"), done], pays: ["1000/1000"] },
  { events: [type("10"), type("1"), press("pay"), press("pay")], pays: ["1/1", "1/1"] },
  { events: [type(""), press("pay"), done], pays: [] },
  { events: [press("add a zero"), press("add a zero"), press("pay")], pays: ["10000/10000"] },
  { events: [type("1000"), press("pay less"), press("pay")], pays: ["1000/1000"] },
  { events: [type("1000"), press("pay"), type("10000")], pays: [] },
  { events: [type("1000"), done, type("10000")], pays: [] },
  { events: [type("10"), press("pay"), type("1"), press("add a zero"), press("pay")], pays: ["10/10"] },
  { events: [type("10"), press("add a zero"), type("2"), press("pay")], pays: ["20/20"] },
])("presses that arrive together with other entries: $pays", ({ events, pays }) => {
  paid.length = 0;
  render(<Form />);
  together(events);
  expect(paid).toEqual(pays);
  paid.length = 0;
  press("pay")();
  // A later press must still work, so nothing may be left waiting. With an empty amount the button
  // is disabled and pays nothing.
  expect(paid).toHaveLength(screen.getByRole<HTMLInputElement>("textbox").value ? 1 : 0);
});

test("the back button of a sheet waits for the press that pays", () => {
  paid.length = 0;
  render(
    <SVSafeModal label="sheet" visible onRequestClose={() => paid.push("closed")}>
      <Form />
    </SVSafeModal>,
  );
  // In the browser, a modal only reacts to the back button after it has slid in.
  fireEvent.animationEnd(document.body.lastElementChild!.firstElementChild!);
  // "closed" must come second: handled at once, the back button would overtake the payment that
  // still waits.
  together([type("1000"), press("pay"), back]);
  expect(paid).toEqual(["1000/1000", "closed"]);
});

test("in a browser, Enter on a focused tab works like a press", () => {
  const onPress = jest.fn();
  render(
    <SVPressable role="tab" onPress={onPress}>
      <Text>tab</Text>
    </SVPressable>,
  );
  enter("tab")();
  expect(onPress).toHaveBeenCalledTimes(1);
  // The second Enter arrives before the first one is drawn, and must be neither lost nor merged
  // with it.
  together([enter("tab"), enter("tab")]);
  expect(onPress).toHaveBeenCalledTimes(3);
});

test("a press is handled at once if everything has been drawn", () => {
  paid.length = 0;
  render(<Form />);
  type("1000")();
  // The check is itself an event of the batch, so it runs before React draws again.
  together([press("pay"), () => expect(paid).toEqual(["1000/1000"])]);
});

test("many presses in one busy time don't break the app", () => {
  render(<Form />);
  // The first press is handled at once, 20 wait and the rest are dropped. So "100" gets 21 zeros
  // and ends with 24 characters.
  together(Array.from({ length: 60 }, () => press("add a zero")));
  expect(screen.getByRole<HTMLInputElement>("textbox").value.length).toBeGreaterThan(20);
});
