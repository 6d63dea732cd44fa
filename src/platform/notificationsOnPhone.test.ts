import type * as Notifications from "expo-notifications";

type Response = Notifications.NotificationResponse;

/** A push replaces an earlier one of the same tag, which Expo takes for its identifier. */
const tap = (date: number) =>
  ({ notification: { date, request: { identifier: "tag", content: { data: {} } } } }) as unknown as Response;

/** Android's part of expo-notifications. It keeps the tap that opened the app until the process ends. */
const mockAndroid = {
  opening: tap(1),
  last: null as Response | null,
  listener: (_: Response) => {},
};
jest.mock("expo-notifications", () => ({
  getLastNotificationResponse: () => mockAndroid.last,
  clearLastNotificationResponse: () => (mockAndroid.last = null),
  addNotificationResponseReceivedListener(listener: (response: Response) => void) {
    mockAndroid.listener = listener;
    return { remove: () => undefined };
  },
}));

/** Starts the bundle in the same process. Returns the times of the taps that it reports until the user taps `next`. */
async function startBundle(next: number): Promise<number[]> {
  jest.resetModules();
  mockAndroid.last = mockAndroid.opening;
  const tapped: number[] = [];
  const phone = jest.requireActual<typeof import("./notifications")>("./notifications.ts");
  phone.onNotificationTapped(({ date }) => tapped.push(date));
  await new Promise((resolve) => setTimeout(resolve));
  mockAndroid.listener(tap(next));
  while (!tapped.includes(next)) await new Promise((resolve) => setTimeout(resolve));
  return tapped;
}

test("the tap that opened the app isn't reported again after the bundle has restarted", async () => {
  expect(await startBundle(2)).toEqual([1, 2]);
  expect(await startBundle(3)).toEqual([3]);
});
