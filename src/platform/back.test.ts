/*
 * Tests back presses in the browser with three listeners, added in the order stack, drawer, sheet.
 * Each notes its name in `asked`, and only the sheet declines the press.
 */
import { onHardwareBack } from "./back";

function pressEscape() {
  document.body.dispatchEvent(new KeyboardEvent("keyup", { key: "Escape", bubbles: true }));
}

/**
 * `history.back` returns before the move happens, so this waits for `popstate`.
 */
async function pressBrowserBack() {
  const moved = new Promise((resolve) => window.addEventListener("popstate", resolve, { once: true }));
  history.back();
  await moved;
}

let asked: string[];
let stopListening: (() => void)[];

beforeEach(() => {
  asked = [];
  const listener = (name: string, answer: boolean) =>
    onHardwareBack(() => {
      asked.push(name);
      return answer;
    });
  stopListening = [listener("stack", true), listener("drawer", true), listener("sheet", false)];
});
// The listeners live in a list of the module, so any left over would also answer in the next test.
afterEach(() => stopListening.forEach((stop) => stop()));

test("the newest listener is called first, and none after the first that returns true", () => {
  pressEscape();
  expect(asked).toEqual(["sheet", "drawer"]);

  // Removes the drawer, so that the press reaches the stack.
  stopListening[1]?.();
  asked = [];
  pressEscape();
  expect(asked).toEqual(["sheet", "stack"]);
});

test("the browser's back button closes one thing at a time and can be pressed any number of times", async () => {
  await pressBrowserBack();
  await pressBrowserBack();
  await pressBrowserBack();
  expect(asked).toEqual(["sheet", "drawer", "sheet", "drawer", "sheet", "drawer"]);
});
