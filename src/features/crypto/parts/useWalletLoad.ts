import { useEffect, useEffectEvent, useState } from "react";
import { useLatestOnly } from "../../../frame/useLatestOnly";
import { onForeground } from "../../../platform/appState";
import { subscribeDropped } from "../wallet/cache";
import { cryptoErrorMessage } from "../wallet/errors";

/** Loads a wallet screen's data when it opens, when the app comes to the foreground, and on request. */
export function useWalletLoad<Data>(
  load: (options: { force: boolean }) => Promise<Data>,
  failureText: string,
  /** Cached data. If there is some, the first load shows no spinner. */
  remembered: Data | null = null,
) {
  const [state, setState] = useState({
    data: remembered,
    isLoading: remembered === null,
    isRefreshing: false,
    loadError: "",
    /** The error of the user's last action on the screen. */
    formError: "",
  });
  const start = useLatestOnly();
  const change = (changes: Partial<typeof state>) => setState((current) => ({ ...current, ...changes }));

  async function run(force: boolean): Promise<void> {
    const isNewest = start();
    const finish = (changes: Partial<typeof state>) => {
      if (isNewest()) change({ ...changes, isLoading: false, isRefreshing: false });
    };
    await load({ force }).then(
      // A load that the user didn't start must not remove the message that they are reading.
      (data) => finish({ data, loadError: "", ...(force && { formError: "" }) }),
      (error: unknown) => finish({ loadError: cryptoErrorMessage(error, failureText) }),
    );
  }
  const update = () => void run(false);
  const loadUnseen = useEffectEvent(update);
  useEffect(() => {
    loadUnseen();
    // The user may have paid a deposit in another app.
    return onForeground(() => loadUnseen());
  }, []);

  return {
    data: state.data,
    isLoading: state.isLoading,
    isRefreshing: state.isRefreshing,
    /** The screen shows one error at a time. */
    error: state.formError || state.loadError,
    formError: state.formError,
    /** Loads again, from the cache if it has the entry. */
    update,
    refresh(): void {
      change({ isRefreshing: true });
      void run(true);
    },
    setError: (formError: string) => change({ formError, loadError: "" }),
    /** Shows newer data, and drops the result of a running load. */
    replace(data: Data): void {
      start();
      change({ data, isLoading: false, isRefreshing: false });
    },
  };
}

/** Calls `update` when money was moved, on this screen, another one or another phone. */
export function useMovedMoney(update: () => void): void {
  const follow = useEffectEvent(update);
  useEffect(() => subscribeDropped(() => follow()), []);
}
