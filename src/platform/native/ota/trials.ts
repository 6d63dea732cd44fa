import { File, Paths } from "expo-file-system";
import { asList, asRecord, parseJson } from "../../../lib/values";
import { fetchedUpdateId } from "./expoUpdatesModule";

interface Trial {
  id: string;
  wasStarted: boolean;
  /** Starts since the app last opened with this update, including the running one. */
  unopenedStarts: number;
}

/** What is stored about the downloaded updates. */
export interface Trials {
  /** The last update that proved healthy. */
  healthyId?: string;
  /** A newer update that runs now or at the next start, and hasn't proved healthy yet. */
  trial?: Trial;
  /** Updates that failed and must not be downloaded again. */
  rejected: string[];
}

/** A file can be read synchronously, before the rest of the app is loaded. */
const openFile = () => new File(Paths.document, "scriptTrials.json");

/** Never fails. Without a readable file, no update is known. */
export function readTrials(): Trials {
  const stored = asRecord(parseJson(readFile()));
  const { id, wasStarted, unopenedStarts } = asRecord(stored.trial);
  const healthyId = typeof stored.healthyId === "string" ? stored.healthyId : undefined;
  const rejected = asList(stored.rejected).map(String);
  if (typeof id !== "string") return { healthyId, rejected };
  // The app ended before the update proved healthy.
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

/** Throws if the file can't be written. */
export function writeTrials(trials: Trials): void {
  openFile().write(JSON.stringify(trials));
}
