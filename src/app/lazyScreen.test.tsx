/*
 * Checks `lazyScreen` from outside, through what is drawn and how often the loader runs. `open`
 * renders a screen, and an awaited `act` lets the loader's promise settle before the text is
 * looked up. Fake timers stand in for the waits between attempts.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { lazyScreen } from "./lazyScreen";

const Greeting = ({ name }: { name: string }) => <p>مرحبا {name}</p>;

const open = (Screen: (props: { name: string }) => React.ReactNode) => render(<Screen name="سالم" />);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("a screen is shown once its code is loaded, and at once when it is opened again", async () => {
  const load = jest.fn(async () => Greeting);
  const Screen = lazyScreen(load);
  const first = open(Screen);
  expect(screen.queryByText("مرحبا سالم")).toBeNull();
  await act(async () => undefined);
  screen.getByText("مرحبا سالم");
  first.unmount();

  open(Screen);
  screen.getByText("مرحبا سالم");
  expect(load).toHaveBeenCalledTimes(1);
});

test("a screen whose code can't be loaded shows an error and can be tried again", async () => {
  let isOnline = false;
  const Screen = lazyScreen(async () => {
    if (!isOnline) throw new Error("Loading failed");
    return Greeting;
  });
  open(Screen);
  // The waits in lazyScreen.tsx add up to 500 + 1000 + 2000 + 4000 = 7500 ms, so 10 s covers the
  // last attempt too, whose failure brings the retry button.
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  const retry = screen.getByText("إعادة المحاولة");

  isOnline = true;
  fireEvent.click(retry);
  await act(async () => undefined);
  screen.getByText("مرحبا سالم");
});
