interface ToldActions {
  isCurrent: () => boolean;
  change: (changes: { busy: boolean; error?: string }) => void;
  tellFailure: (error: unknown) => void;
}

/** Runs one action at a time and shows its failure. Calls that come meanwhile are ignored. Never rejects. */
export function createToldActions({ isCurrent, change, tellFailure }: ToldActions) {
  let isRunning = false;

  return async function run(action: () => Promise<void>): Promise<void> {
    if (isRunning || !isCurrent()) return;
    isRunning = true;
    change({ busy: true, error: "" });
    try {
      await action();
    } catch (error) {
      tellFailure(error);
    } finally {
      isRunning = false;
      change({ busy: false });
    }
  };
}
