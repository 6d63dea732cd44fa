export interface DownloadProblem {
  /** A paused download continues by itself. */
  status: "paused" | "failed";
  reasonText: string;
}

/** `expo-file-system` reports errors only as a text, which contains the system's message. */
const FINAL_PROBLEMS: readonly (readonly [RegExp, string])[] = [
  [/ENOSPC/, "insufficient_space"],
  [/open failed|write failed/, "file_error"],
  [/Too many follow-up requests/, "too_many_redirects"],
  [/HTTP 416/, "cannot_resume"],
  [/HTTP (?!408|429|5)/, "unhandled_http_code"],
];

export function problemOf(error: unknown): DownloadProblem {
  const final = FINAL_PROBLEMS.find(([words]) => words.test(String(error)));
  return final
    ? { status: "failed", reasonText: final[1] }
    : { status: "paused", reasonText: "waiting_for_network" };
}
