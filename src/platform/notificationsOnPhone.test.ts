import type * as Notifications from "expo-notifications";

type Response = Notifications.NotificationResponse;

const tap = (identifier: string, date = 1) =>
  ({ notification: { date, request: { identifier, content: { data: {} } } } }) as unknown as Response;

/** Android's part of expo-notifications. It keeps the tap that opened the app until the process ends. */
const mockAndroid = {
  opening: tap("opening"),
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

/** Starts the bundle in the same process. Returns the taps that it reports until the user taps `next`. */
async function startBundle(next: string): Promise<string[]> {
  jest.resetModules();
  mockAndroid.last = mockAndroid.opening;
  const tapped: string[] = [];
  const phone = jest.requireActual<typeof import("./notifications")>("./notifications.ts");
  phone.onNotificationTapped(({ identifier }) => tapped.push(identifier));
  await new Promise((resolve) => setTimeout(resolve));
  mockAndroid.listener(tap(next));
  while (!tapped.includes(next)) await new Promise((resolve) => setTimeout(resolve));
  return tapped;
}

test("the tap that opened the app isn't reported again after the bundle has restarted", async () => {
  expect(await startBundle("second")).toEqual(["opening", "second"]);
  expect(await startBundle("third")).toEqual(["third"]);
});
