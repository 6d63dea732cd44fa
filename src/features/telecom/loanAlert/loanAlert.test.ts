/*
 * Checks the spoken loan alert from the wording rules through the stored settings to the player
 * hook. The player tests read what was played from sandboxRecords.loanSounds and replace Date.now
 * with a fixed time, so that the waiting time passes only when a test moves the clock.
 */
import { renderHook } from "@testing-library/react";
import { storage } from "../../../platform/storage";
import { sandboxRecords } from "../../../platform/web/sandboxControls";
import { normalizeLoanVoiceState, resolveLoanVoiceState } from "./loanVoiceRules";
import { LOAN_VOICE_DEFAULTS, loadLoanVoiceSettings, saveLoanVoiceSettings } from "./loanVoiceSettings";
import { useLoanVoicePlayer } from "./useLoanVoicePlayer";

test.each([
  [true, "hasLoan"],
  ["عليه سلفة", "hasLoan"],
  ["متسلف", "hasLoan"],
  ["Has Loan", "hasLoan"],
  [1, "hasLoan"],
  ["غير متسلف", "noLoan"],
  ["لا توجد سلفة", "noLoan"],
  ["No Loan", "noLoan"],
  [null, "noLoan"],
  ["شيء آخر", "noLoan"],
])("%j means %s", (value, state) => {
  expect(normalizeLoanVoiceState(value)).toBe(state);
});

test("a line only owes a loan if it has an amount, with or without commas", () => {
  expect(resolveLoanVoiceState({ LoanStatus: "1", LoanAmount: "1,500" })).toBe("hasLoan");
  expect(resolveLoanVoiceState({ LoanStatus: 1, LoanAmount: 0 })).toBe("noLoan");
  expect(resolveLoanVoiceState({})).toBe("noLoan");
});

test("the settings come back as they were saved, within their limits", async () => {
  expect(await loadLoanVoiceSettings()).toEqual(LOAN_VOICE_DEFAULTS);
  // Three rules in one save: a waiting time of 0 is stored as the default 45000, a volume of 1.5
  // is cut to 1, and speakNoLoan, which the patch leaves out, keeps its earlier value.
  await saveLoanVoiceSettings({ enabled: true, profile: "female", cooldownMs: 0, volume: 1.5 });
  expect(await storage.getItem("loanVoice.cooldownMs")).toBe("45000");
  expect(await loadLoanVoiceSettings()).toEqual({
    enabled: true,
    profile: "female",
    speakNoLoan: true,
    cooldownMs: 45_000,
    volume: 1,
  });
});

describe("the player", () => {
  const on = { ...LOAN_VOICE_DEFAULTS, enabled: true };
  const lineA = { phone: "771234567", state: "hasLoan" };
  const lineB = { phone: "781234567", state: "noLoan" };

  beforeEach(() => {
    jest.spyOn(Date, "now").mockReturnValue(1_000_000);
    // Emptied in place, because the array is shared with the sandbox that fills it.
    sandboxRecords.loanSounds.length = 0;
  });
  afterEach(() => jest.restoreAllMocks());

  test("only skips a repetition of the last alert within its waiting time", () => {
    const { result, rerender } = renderHook(useLoanVoicePlayer, { initialProps: on });
    const play = (request: typeof lineA) => result.current.playLoanVoice(request);
    // The clock stands still here. The second lineA repeats the last alert and is skipped; the
    // fourth call plays, since lineB has replaced lineA as the last alert.
    expect([lineA, lineA, lineB, lineA].map(play)).toEqual([true, false, true, true]);

    // Exactly 45,000 ms later the waiting time is already over.
    jest.spyOn(Date, "now").mockReturnValue(1_045_000);
    expect(play(lineA)).toBe(true);
    // The voice is part of what makes an alert the same, so a new profile speaks at once.
    rerender({ ...on, profile: "female" });
    expect(play(lineA)).toBe(true);
    expect(sandboxRecords.loanSounds.at(-1)).toEqual({ profile: "female", state: "hasLoan", volume: 1 });
  });

  test("is silent while it is off or not loaded, and about lines without a loan if the settings say so", () => {
    // Settings that aren't loaded yet are an empty object, and the default for enabled is false.
    const { result, rerender } = renderHook(useLoanVoicePlayer, { initialProps: {} });
    expect(result.current.playLoanVoice(lineA)).toBe(false);
    rerender({ ...on, speakNoLoan: false });
    expect([lineB, lineA].map((request) => result.current.playLoanVoice(request))).toEqual([false, true]);
  });
});
