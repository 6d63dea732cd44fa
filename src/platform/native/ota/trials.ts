import { File, Paths } from "expo-file-system";
import { asList, asRecord, parseJson } from "../../../lib/values";

/** What is known of the fetched updates. */
export interface Trials {
  /** The last one that ran well. */
  healthyId?: string;
  /** A newer one that has yet to prove itself. */
  trial?: { id: string; wasStarted: boolean };
  /** Those that failed and must not be taken again. */
  rejected: string[];
}

/** A file answers at once, before anything else of the app is there. */
const openFile = () => new File(Paths.document, "scriptTrials.json");

/** Never fails; without a readable file nothing is known. */
export function readTrials(): Trials {
  const stored = asRecord(parseJson(readFile()));
  const { id, wasStarted } = asRecord(stored.trial);
  return {
    healthyId: typeof stored.healthyId === "string" ? stored.healthyId : undefined,
    trial: typeof id === "string" ? { id, wasStarted: wasStarted === true } : undefined,
    rejected: asList(stored.rejected).map(String),
  };
}

function readFile(): string {
  try {
    return openFile().textSync();
  } catch {
    return "";
  }
}

/** Throws when the phone refuses to keep them. */
export function writeTrials(trials: Trials): void {
  openFile().write(JSON.stringify(trials));
}
