import { lazy, type ComponentType } from "react";

const RETRY_DELAYS_MS = [500, 1000, 2000, 4000, 8000, 16000];
const PAUSE_BETWEEN_SCREENS_MS = 400;

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

const loads: (() => Promise<unknown>)[] = [];

/** A screen whose code is loaded when it is first opened, so that the first screen doesn't wait for it. */
export function lazyScreen<Props>(load: () => Promise<ComponentType<Props>>) {
  loads.push(load);
  return lazy(async () => ({ default: await loadPatiently(load) }));
}

/** In a browser the code comes over the connection, which may be broken just now. */
async function loadPatiently<T>(load: () => Promise<T>): Promise<T> {
  for (const delay of RETRY_DELAYS_MS) {
    try {
      return await load();
    } catch {
      await pause(delay);
    }
  }
  return load();
}

/** Loads the screens that nobody has opened yet, in quiet moments, so that they open at once and offline too. */
export async function loadRemainingScreens(): Promise<void> {
  for (const load of loads) {
    await pause(PAUSE_BETWEEN_SCREENS_MS);
    await load().catch(() => undefined);
  }
}
