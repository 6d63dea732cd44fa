const KEYS = [
  "updateId",
  "runtimeVersion",
  "source",
  "reason",
  "phase",
  "trigger",
  "lastAttempt",
  "nextCheckAt",
  "failures",
] as const;

export type OtaLogFields = Partial<Record<(typeof KEYS)[number], string | number | null>>;
export type OtaLog = (event: string, fields?: OtaLogFields) => void;

const COUNTS: readonly string[] = ["lastAttempt", "nextCheckAt", "failures"];
const isCount = (value: unknown) => Number.isSafeInteger(value) && Number(value) >= 0;

/** Writes one line per step, with only the named fields, so that no other data gets into the log. */
export const otaLog: OtaLog = (event, fields = {}) => {
  const named = KEYS.filter(
    (key) => fields[key] !== undefined && (!COUNTS.includes(key) || isCount(fields[key])),
  );
  console.info(
    "SV_OTA",
    JSON.stringify({ event, ...Object.fromEntries(named.map((key) => [key, fields[key]])) }),
  );
};
