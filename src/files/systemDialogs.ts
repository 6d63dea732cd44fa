import { createSerialQueue } from "../lib/serialQueue";
import { untilForeground } from "../platform/appState";

const inTurn = createSerialQueue();

/**
 * Only one system dialog at a time: Android refuses a second one. If the app is in the background, the dialog waits for
 * the user's return, as it would open above another app, or unseen.
 */
export const inDialogQueue = <Result>(task: () => Promise<Result>): Promise<Result> =>
  inTurn(async () => {
    await untilForeground();
    return task();
  });
