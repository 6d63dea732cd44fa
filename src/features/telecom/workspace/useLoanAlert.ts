import { useEffect, useEffectEvent, useRef, useState } from "react";
import { text } from "../../../lib/text";
import type { Values } from "../../../lib/values";
import type { TelecomQueryInfo } from "../line/queryInfo";
import { resolveLoanVoiceState } from "../loanAlert/loanVoiceRules";
import { loadLoanVoiceSettings, type LoanVoiceSettings } from "../loanAlert/loanVoiceSettings";
import { useLoanVoicePlayer } from "../loanAlert/useLoanVoicePlayer";
import type { PhoneData } from "../numbers/phoneData";

interface Answer {
  line: Values | null;
  settings: Partial<LoanVoiceSettings>;
}

/** Says aloud whether the queried line owes a loan, once per query. */
export function useLoanAlert({ phone, network }: PhoneData, { data }: TelecomQueryInfo): void {
  const [answer, setAnswer] = useState<Answer>({ line: null, settings: {} });
  const { playLoanVoice } = useLoanVoicePlayer(answer.settings);
  const lastAnnounced = useRef("");
  const line = network === "ym" ? data : null;

  // Read for each line query, as the settings screen may have changed them while this screen stayed open.
  useEffect(() => {
    if (!line) return undefined;
    let isCurrent = true;
    loadLoanVoiceSettings().then(
      (settings) => {
        if (isCurrent) setAnswer({ line, settings });
      },
      () => undefined,
    );
    return () => {
      isCurrent = false;
    };
  }, [line]);

  const announce = useEffectEvent((answered: Values | null) => {
    // The agent may have entered another number while the settings were read.
    if (!line || line !== answered) return;
    const state = resolveLoanVoiceState(line);
    const key = [phone, state, text(line.LoanStatus), text(line.LoanAmount)].join(":");
    if (key === lastAnnounced.current) return;
    lastAnnounced.current = key;
    playLoanVoice({ phone, state });
  });
  useEffect(() => announce(answer.line), [answer]);
}
