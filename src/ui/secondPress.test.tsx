/*
 * Checks for how long a control ignores presses after something has changed on the screen. `press`
 * sends a click with a position, `pass` moves the fake clock, and `presses` records the handlers
 * that ran. Most steps stop 1 ms before a limit, expect nothing, then pass it.
 */
import { act, createEvent, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { Text } from "react-native";
import { noteNewOutcome, noteScreenChange } from "./justShown";
import { SVPressable } from "./SVPressable";

jest.unmock("./justShown");
jest.useFakeTimers();

const presses: string[] = [];

/** Both controls are in the same place, like a sheet's button above a tile. */
function Screen() {
  const [isSheetOpen, setSheetOpen] = useState(false);
  const button = (name: string, opens: boolean) => (
    <SVPressable
      key={name}
      onPress={() => {
        presses.push(name);
        setSheetOpen(opens);
      }}
    >
      <Text>{name}</Text>
    </SVPressable>
  );
  // The tile keeps its key and stays mounted while "close" comes and goes, so only "close" is new.
  return [button("tile", true), isSheetOpen && button("close", false)];
}

const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

function press(name: string, place = { pageX: 50, pageY: 50 }): void {
  const control = screen.getByText(name);
  const click = createEvent.click(control);
  // The position is defined on the event itself, because the handler needs to know where the
  // finger was.
  for (const [key, value] of Object.entries(place)) Object.defineProperty(click, key, { value });
  fireEvent(control, click);
}

beforeEach(() => {
  presses.length = 0;
  // Lets the periods that an earlier test began run out; the longest lasts 1.5 s.
  pass(5000);
  // jsdom has no layout, so each element gets this place, which contains the default finger at
  // 50/50.
  const place = { left: 0, right: 100, top: 0, bottom: 100 } as DOMRect;
  jest.spyOn(HTMLElement.prototype, "getBoundingClientRect").mockReturnValue(place);
  render(<Screen />);
});

test("a control that has appeared under the finger takes no press for 0.6 s", () => {
  press("tile");
  pass(500);
  press("close");
  expect(presses).toEqual(["tile"]);
  pass(100);
  press("close");
  // Begins a new period, so even the tile, which was there all along, is refused at 599 ms.
  act(noteScreenChange);
  pass(599);
  press("tile");
  expect(presses).toEqual(["tile", "close"]);
  pass(1);
  press("tile");
  expect(presses).toEqual(["tile", "close", "tile"]);
});

test("the control that was pressed, and one beside the finger, take the next press at once", () => {
  press("tile");
  press("tile");
  pass(600);
  press("close");
  // This point is still within the tile's rectangle, but 40 points from the last press, so the
  // tile takes it although the sheet has just closed.
  press("tile", { pageX: 90, pageY: 50 });
  expect(presses).toEqual(["tile", "tile", "close", "tile"]);
});

test("a control that slides in late takes no press for 0.6 s", () => {
  press("tile");
  pass(400);
  const below = { left: 0, right: 100, top: 700, bottom: 800 } as DOMRect;
  jest.spyOn(HTMLElement.prototype, "getBoundingClientRect").mockReturnValue(below);
  render(
    <SVPressable onPress={() => presses.push("late")}>
      <Text>late</Text>
    </SVPressable>,
  );
  // Now 999 ms after the tile's press but 599 ms after "late" appeared: the time counts from its
  // appearance, even away from the finger.
  pass(599);
  press("late");
  pass(1);
  press("late");
  expect(presses).toEqual(["tile", "late"]);
});

test("presses still count after the clock was set back", () => {
  press("tile");
  // If the time since the press were taken from the clock, it would now be negative and "close"
  // would be refused for an hour.
  jest.setSystemTime(Date.now() - 60 * 60 * 1000);
  pass(600);
  press("close");
  expect(presses).toEqual(["tile", "close"]);
});

test("a row below a new outcome takes no press for 1.5 s", () => {
  render(
    <SVPressable belowOutcomes onPress={() => presses.push("earlier order")}>
      <Text>earlier order</Text>
    </SVPressable>,
  );
  // Ends the row's own first 0.6 s, so that only the outcome can hold back the press.
  pass(600);
  act(noteNewOutcome);
  pass(1499);
  press("earlier order");
  expect(presses).toEqual([]);
  pass(1);
  press("earlier order");
  expect(presses).toEqual(["earlier order"]);
});
