interface ActionRunnerOptions {
  isCurrent: () => boolean;
  change: (changes: { busy: boolean; error?: string }) => void;
  showFailure: (error: unknown) => void;
}

/** Runs one action at a time and shows its failure. Calls that come meanwhile are ignored. Never rejects. */
export function createActionRunner({ isCurrent, change, showFailure }: ActionRunnerOptions) {
  let isRunning = false;

  return async function run(action: () => Promise<void>): Promise<void> {
    if (isRunning || !isCurrent()) return;
    isRunning = true;
    change({ busy: true, error: "" });
    try {
      await action();
    } catch (error) {
      showFailure(error);
    } finally {
      isRunning = false;
      change({ busy: false });
    }
  };
}
