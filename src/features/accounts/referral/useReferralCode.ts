/*
 * Gives a component the referral code of one account, with loading, error and retry. The state
 * starts from what the store has in memory, and an effect then loads the code. Each state carries
 * its owner, so results of another account are recognised and not shown.
 */
import { useEffect, useState } from "react";
import { isPersistentAccountScope } from "../../../services/session/accountScope";
import { referralCodes } from "./referralCodeStore";

interface ReferralState {
  owner: string;
  code: string;
  error: string;
  loading: boolean;
}

const NO_ACCOUNT = { code: "", error: "تعذر تحديد الحساب", loading: false };

/**
 * Turns both outcomes of the store's load into a state, so callers need no error handling.
 */
async function loadState(owner: string, retry: boolean): Promise<ReferralState> {
  if (!isPersistentAccountScope(owner)) return { owner, ...NO_ACCOUNT };
  return referralCodes.load(owner, { retry }).then(
    (code) => ({ owner, code, error: "", loading: false }),
    () => ({ owner, code: "", error: "تعذر تحميل الرمز", loading: false }),
  );
}

export function useReferralCode(owner: string) {
  const [state, setState] = useState<ReferralState>(() => ({
    owner,
    ...referralCodes.peek(owner),
    loading: true,
  }));

  useEffect(() => {
    // Cleared on unmount or a change of owner, so a late result doesn't overwrite the newer state.
    let isWanted = true;
    void loadState(owner, false).then((loaded) => {
      if (isWanted) setState(loaded);
    });
    return () => {
      isWanted = false;
    };
  }, [owner]);

  const retry = async () => {
    setState({ owner, code: "", error: "", loading: true });
    const loaded = await loadState(owner, true);
    // Keeps the current state if it has come to belong to another account during the retry.
    setState((current) => (current.owner === owner ? loaded : current));
  };

  // After a change of owner, the first render still holds the old state. It is replaced here by an
  // empty loading one, so the previous account's code doesn't appear.
  const { code, error, loading } = state.owner === owner ? state : { code: "", error: "", loading: true };
  return { code, error, loading, retry };
}
