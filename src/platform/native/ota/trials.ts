import { File, Paths } from "expo-file-system";
import { asList, asRecord, parseJson } from "../../../lib/values";
import { fetchedUpdateId } from "./engine";

interface Trial {
  id: string;
  wasStarted: boolean;
  /** Starts since the app last opened with this update, including the running one. */
  unopenedStarts: number;
}

/** What is known of the fetched updates. */
export interface Trials {
  /** The last one that ran well. */
  healthyId?: string;
  /** A newer one that runs now or at the next start and has yet to prove healthy. */
  trial?: Trial;
  /** Those that failed and must not be taken again. */
  rejected: string[];
}

/** A file answers at once, before anything else of the app is there. */
const openFile = () => new File(Paths.document, "scriptTrials.json");

/** Never fails; without a readable file nothing is known. */
export function readTrials(): Trials {
  const stored = asRecord(parseJson(readFile()));
  const { id, wasStarted, unopenedStarts } = asRecord(stored.trial);
  const healthyId = typeof stored.healthyId === "string" ? stored.healthyId : undefined;
  const rejected = asList(stored.rejected).map(String);
  if (typeof id !== "string") return { healthyId, rejected };
  // The app ended before it proved healthy.
  if (wasStarted === true && id !== fetchedUpdateId) return { healthyId, rejected: [...rejected, id] };
  const trial = { id, wasStarted: wasStarted === true, unopenedStarts: Number(unopenedStarts ?? 0) };
  return { healthyId, trial, rejected };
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
