/*
 * For tests: does what the native code of `expo-updates` does on a phone: which update it starts, downloads, keeps and
 * deletes, and what happens if it finds none. Also has the file that the app stores.
 */

interface Bundle {
  id: string;
  createdAt: number;
}

interface StoredUpdate extends Bundle {
  headers: string;
  isComplete: boolean;
  failedStarts: number;
  goodStarts: number;
}

type Headers = Record<string, string>;

export const phone = {
  /** The installed APK with its own bundle. */
  package: { build: "1", id: "package-1", createdAt: 1 },
  /** What the server offers, and the state of the connection. */
  source: { offers: null as Bundle | null, connection: "good" as "good" | "none" | "breaks" | "hangs" },
  file: null as string | null,
  refusesFiles: false,

  updates: new Map<string, StoredUpdate>(),
  chosenHeaders: null as Headers | null,
  headersOfBuild: "",
  running: null as StoredUpdate | null,
  isEmergency: false,
  /** True from a restart until the bundle is loaded. */
  restarts: false,
  /** expo-updates only notices a failing bundle in the first seconds after the app was opened. */
  isWatched: false,
  /** How often the app was opened. What it began before it ended has no effect any more. */
  process: 0,
};

const ownHeaders = (): Headers => ({ [`sarvo-scripts-${phone.package.build}`]: "package" });

/** `UpdatesConfiguration`: selected headers that the APK doesn't declare are ignored. */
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

/** `LoaderSelectionPolicyFilterAware`: an older update, too, replaces one that runs with other headers. */
function isWanted(offered: Bundle, running: StoredUpdate | null, headers: string): boolean {
  return !running || running.headers !== headers || offered.createdAt > running.createdAt;
}

/** `ReaperSelectionPolicyFilterAware`: keeps only the newest of the older updates, even if it isn't the APK's own. */
function clearAway(running: StoredUpdate): void {
  const older = [...phone.updates.values()].filter(({ createdAt }) => createdAt < running.createdAt);
  older.sort((one, other) => other.createdAt - one.createdAt);
  for (const { id } of older.slice(1)) phone.updates.delete(id);
}

function store(bundle: Bundle, headers: string, isComplete: boolean): StoredUpdate {
  const { id, createdAt } = bundle;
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

/** `ErrorRecovery`, for a bundle that fails before any code of the app runs. Nothing is shown. */
export function failBeforeStart(): void {
  if (phone.running && phone.isWatched) phone.running.failedStarts += 1;
}

/** The module of expo-updates for a bundle that starts now. */
export function expoUpdates() {
  const { process } = phone;
  const { running, isEmergency } = phone;
  let turn = Promise.resolve();

  /** Calls begin one after the other on a thread of their own. Those of an app that has ended never settle. */
  const begin = <T>(task: () => Promise<T>): Promise<T> => {
    const begun = turn.then(() =>
      process === phone.process ? { result: task() } : new Promise<never>(() => {}),
    );
    turn = begun.then(() => undefined);
    return begun.then(({ result }) => result);
  };

  async function ask(): Promise<Bundle | null> {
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
        // An update that is stored, in part or whole, keeps the headers of its first download.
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
