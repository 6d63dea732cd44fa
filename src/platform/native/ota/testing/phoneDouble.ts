/*
 * For tests: what `expo-updates` does on a phone, as its native code has it: which scripts it starts, which it fetches,
 * keeps and clears away, and what happens when it finds none. Beside it the file that the app keeps.
 */

interface Scripts {
  id: string;
  createdAt: number;
}

interface StoredUpdate extends Scripts {
  headers: string;
  isComplete: boolean;
  failedStarts: number;
  goodStarts: number;
}

type Headers = Record<string, string>;

export const phone = {
  /** The installed package with the scripts inside it. */
  package: { build: "1", id: "package-1", createdAt: 1 },
  /** What the update source answers with, and whether the connection holds. */
  source: { offers: null as Scripts | null, connection: "good" as "good" | "none" | "breaks" | "hangs" },
  file: null as string | null,
  refusesFiles: false,

  updates: new Map<string, StoredUpdate>(),
  chosenHeaders: null as Headers | null,
  headersOfBuild: "",
  running: null as StoredUpdate | null,
  isEmergency: false,
  /** Set by a restart of the scripts until they were started. */
  restarts: false,
  /** The engine watches for scripts that fail only until the app has been open for some seconds. */
  isWatched: false,
  /** Counts the times that the app was opened: what an ended one had begun changes nothing any more. */
  process: 0,
};

const ownHeaders = (): Headers => ({ [`sarvo-scripts-${phone.package.build}`]: "package" });

/** `UpdatesConfiguration`: chosen headers that the package doesn't declare are passed over. */
function headersNow(): string {
  const own = ownHeaders();
  const chosen = phone.chosenHeaders;
  return JSON.stringify(chosen && Object.keys(chosen).every((name) => name in own) ? chosen : own);
}

/** `UpdateDao` and `LauncherSelectionPolicyFilterAware`. */
function launchable(): StoredUpdate | null {
  const fitting = [...phone.updates.values()].filter(
    ({ headers, isComplete, failedStarts, goodStarts }) =>
      isComplete && headers === headersNow() && (goodStarts > 0 || failedStarts === 0),
  );
  return fitting.sort((one, other) => other.createdAt - one.createdAt)[0] ?? null;
}

/** `LoaderSelectionPolicyFilterAware`: scripts that run under other headers are replaced by older ones, too. */
function isWanted(offered: Scripts, running: StoredUpdate | null, headers: string): boolean {
  return !running || running.headers !== headers || offered.createdAt > running.createdAt;
}

/** `ReaperSelectionPolicyFilterAware`: of the older updates the newest stays, the package's own or not. */
function clearAway(running: StoredUpdate): void {
  const older = [...phone.updates.values()].filter(({ createdAt }) => createdAt < running.createdAt);
  older.sort((one, other) => other.createdAt - one.createdAt);
  for (const { id } of older.slice(1)) phone.updates.delete(id);
}

function store(scripts: Scripts, headers: string, isComplete: boolean): StoredUpdate {
  const { id, createdAt } = scripts;
  const update = { id, createdAt, headers, isComplete, failedStarts: 0, goodStarts: 0 };
  phone.updates.set(id, update);
  return update;
}

/** Opens the app after it had ended: `BuildData`, `LoaderTask`, `StartupProcedure`. */
export function openApp(): void {
  phone.process += 1;
  phone.restarts = false;
  phone.isWatched = true;
  const own = JSON.stringify(ownHeaders());
  if (!phone.chosenHeaders && phone.headersOfBuild !== own) {
    phone.updates.clear();
    phone.headersOfBuild = own;
  }
  const found = launchable();
  const isOwnNewer = headersNow() === own && phone.package.createdAt > (found?.createdAt ?? 0);
  if (!phone.updates.has(phone.package.id) && (!found || isOwnNewer)) store(phone.package, own, true);
  phone.running = launchable();
  phone.isEmergency = !phone.running;
  if (phone.running) clearAway(phone.running);
}

/** `ErrorRecovery`, for scripts that fail before anything of the app ran: nothing is shown, and the person closes it. */
export function failBeforeStart(): void {
  if (phone.running && phone.isWatched) phone.running.failedStarts += 1;
}

/** The engine's module as scripts that start now see it. */
export function expoUpdates() {
  const { process } = phone;
  const { running, isEmergency } = phone;
  let turn = Promise.resolve();

  /** Calls begin one after the other on a thread of their own; those of an ended app never settle. */
  const begin = <T>(task: () => Promise<T>): Promise<T> => {
    const begun = turn.then(() =>
      process === phone.process ? { result: task() } : new Promise<never>(() => {}),
    );
    turn = begun.then(() => undefined);
    return begun.then(({ result }) => result);
  };

  async function ask(): Promise<Scripts | null> {
    if (phone.source.connection === "none") throw new Error("ERR_UPDATES_CHECK");
    return phone.source.offers;
  }

  return {
    isEnabled: true,
    isEmergencyLaunch: isEmergency,
    isEmbeddedLaunch: running?.id === phone.package.id,
    updateId: running?.id ?? null,

    setUpdateRequestHeadersOverride(headers: Headers | null) {
      if (headers && !Object.keys(headers).every((name) => name in ownHeaders())) {
        throw new Error("ERR_UPDATES_RUNTIME_OVERRIDE");
      }
      phone.chosenHeaders = headers;
    },

    getExtraParamsAsync: () => begin(async () => ({})),

    checkForUpdateAsync: () =>
      begin(async () => {
        const headers = headersNow();
        const offered = await ask();
        const isAvailable =
          offered !== null &&
          isWanted(offered, running, headers) &&
          !phone.updates.get(offered.id)?.failedStarts;
        return { isAvailable, manifest: { id: offered?.id } };
      }),

    fetchUpdateAsync: () =>
      begin(async () => {
        const headers = headersNow();
        const offered = await ask();
        if (!offered || !isWanted(offered, running, headers)) return { isNew: false };
        // An update that is there, in part or whole, keeps the headers that it was first fetched with.
        const update = phone.updates.get(offered.id) ?? store(offered, headers, false);
        if (!update.isComplete && phone.source.connection === "breaks") throw new Error("ERR_UPDATES_FETCH");
        if (!update.isComplete && phone.source.connection === "hangs") await new Promise(() => {});
        update.isComplete = true;
        return { isNew: true, manifest: { id: update.id } };
      }),

    reloadAsync: () =>
      begin(async () => {
        const next = running && launchable();
        if (!next) throw new Error("ERR_UPDATES_RELOAD");
        phone.running = next;
        phone.restarts = true;
        phone.isWatched = false;
        clearAway(next);
      }),
  };
}

export const Paths = { document: "file:///documents" };

export class File {
  textSync(): string {
    if (phone.file === null) throw new Error("The file does not exist.");
    return phone.file;
  }
  write(text: string): void {
    if (phone.refusesFiles) throw new Error("No space left on device");
    phone.file = text;
  }
}
