import { useRef, useState } from "react";

/** Runs one action at a time: a press while it runs does nothing. The flag is for showing that it runs. */
export function useOneAtATime(): [isBusy: boolean, runAlone: (task: () => Promise<void>) => Promise<void>] {
  const isRunning = useRef(false);
  const [isBusy, setBusy] = useState(false);

  function runAlone(task: () => Promise<void>): Promise<void> {
    if (isRunning.current) return Promise.resolve();
    isRunning.current = true;
    setBusy(true);
    return task().finally(() => {
      isRunning.current = false;
      setBusy(false);
    });
  }
  return [isBusy, runAlone];
}
