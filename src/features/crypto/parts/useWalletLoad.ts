import { useEffect, useEffectEvent, useState } from "react";
import { useLatestOnly } from "../../../frame/useLatestOnly";
import { cryptoErrorMessage } from "../wallet/errors";

/** What a screen of the wallet shows, loaded when it opens and again when asked to. */
export function useWalletLoad<Data>(
  load: (options: { force: boolean }) => Promise<Data>,
  failureText: string,
  /** What the phone remembers; then the first load runs unseen. */
  remembered: Data | null = null,
) {
  const [state, setState] = useState({
    data: remembered,
    isLoading: remembered === null,
    isRefreshing: false,
    /** The one message line of the screen, whatever it speaks of. */
    error: "",
  });
  const start = useLatestOnly();
  const change = (changes: Partial<typeof state>) => setState((current) => ({ ...current, ...changes }));

  async function run(force: boolean): Promise<void> {
    const isNewest = start();
    const finish = (changes: Partial<typeof state>) => {
      if (isNewest()) change({ ...changes, isLoading: false, isRefreshing: false });
    };
    await load({ force }).then(
      (data) => finish({ data, error: "" }),
      (error: unknown) => finish({ error: cryptoErrorMessage(error, failureText) }),
    );
  }
  const loadFirst = useEffectEvent(() => void run(false));
  useEffect(() => loadFirst(), []);

  return {
    ...state,
    refresh(): void {
      change({ isRefreshing: true });
      void run(true);
    },
    setError: (error: string) => change({ error }),
    /** Newer than whatever is still being loaded. */
    replace(data: Data): void {
      start();
      change({ data, isLoading: false, isRefreshing: false });
    },
  };
}

export type WalletLoad<Data> = ReturnType<typeof useWalletLoad<Data>>;
