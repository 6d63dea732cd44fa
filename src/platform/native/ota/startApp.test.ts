/*
 * Plays whole stretches of the app's life, such as installing, updating, failing and reopening,
 * against a phone simulated in memory. The `phone` object holds what outlasts a start: the stored
 * updates, the selected headers and the trials file. The app's modules are loaded afresh for each
 * start, so what they keep in memory is lost, as on a real phone. `open` begins a new process,
 * `update` downloads and reloads, and both end in `untilAtRest`, which follows restarts until none
 * is requested. The tests then compare the id of the bundle that shows the app.
 */
import * as mockPhone from "./testing/phoneDouble";

const { phone, openApp, failBeforeStart } = mockPhone;

jest.mock("expo", () => ({ requireOptionalNativeModule: () => ({}) }));
// This factory runs again in each isolated load, so the module describes the update and the
// process of that moment.
jest.mock("expo-updates", () => mockPhone.expoUpdates());
jest.mock("expo-file-system", () => mockPhone);
/**
 * Jest lifts the mocks above the other code and lets their factories use outer variables only if
 * the names start with "mock".
 */
let mockStorageFails = false;
jest.mock("../../storage", () => ({
  get storage() {
    if (mockStorageFails) throw new Error("The storage can't be loaded.");
    return { pause: async () => () => undefined };
  },
}));
jest.mock("./RollbackScreen", () => ({ RollbackScreen: () => null }));
// Read anew at each load, so a test installs a newer APK just by replacing `phone.package`.
jest.mock("expo-application", () => ({ nativeBuildVersion: mockPhone.phone.package.build }));

/** How an update fails. Updates that aren't listed work. */
type Fault = "before the first line" | "while loading" | "after the first screen";
const faults = new Map<string, Fault>();

const App = () => null;
/**
 * The timer fires only after the promise callbacks that are already queued, so a rollback has got
 * as far as its reload by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

/** Loads the running bundle again, like every start and restart. */
function loadBundle() {
  let bundle!: typeof import("./startApp") &
    typeof import("./SarvoOtaRecovery") &
    typeof import("./fetchUpdate");
  // Without isolation, `fetchedUpdateId` and `hasOldCopies` would keep the values of the first
  // load.
  jest.isolateModules(() => {
    bundle = {
      ...jest.requireActual("./startApp"),
      ...jest.requireActual("./SarvoOtaRecovery"),
      ...jest.requireActual("./fetchUpdate"),
    };
  });
  return bundle;
}

/** Restarts until the app is at rest. `shows` is the running update, or null if the agent doesn't see the app. */
async function untilAtRest() {
  for (;;) {
    phone.restarts = false;
    // `running` is null in an emergency launch, when the APK's own bundle runs.
    const id = phone.running?.id ?? phone.package.id;
    const fault = faults.get(id);
    // No code of the app runs in this case, so there is no `recovery` or `fetchUpdate` to return.
    if (fault === "before the first line") {
      failBeforeStart();
      return { shows: null };
    }
    const { startApp, SarvoOtaRecovery: recovery, fetchUpdate } = loadBundle();
    const root = startApp(() => {
      // Only a bundle that reached its first screen counts as a good start, after which the phone
      // keeps starting it despite failures. "while loading" adds 0.
      if (fault) phone.running!.goodStarts += Number(fault === "after the first screen");
      if (fault === "while loading") throw new Error("broken bundle");
      return App;
    });
    await settle();
    // A root other than `App` is the rollback screen, which stays if no restart was possible.
    if (!phone.restarts) return { shows: root === App && !fault ? id : null, recovery, fetchUpdate };
  }
}

function open() {
  openApp();
  return untilAtRest();
}

/** Publishes an update, which the app downloads and restarts on. */
async function update(id: string, createdAt: number, fault?: Fault) {
  if (fault) faults.set(id, fault);
  phone.source.offers = { id, createdAt };
  const { fetchUpdate, recovery } = await open();
  expect(await fetchUpdate!(id)).toMatchObject({ isNew: true });
  await recovery!.stageActivationAsync(id);
  // Reloading keeps the process but ends the watch for failing bundles, unlike `open`.
  await mockPhone.expoUpdates().reloadAsync();
  return untilAtRest();
}

async function installHealthyUpdate(id: string, createdAt: number) {
  const { shows, recovery } = await update(id, createdAt);
  expect(shows).toBe(id);
  expect(await recovery!.getStateAsync()).toMatchObject({ pending: true });
  await recovery!.markHealthyAsync(id);
  expect(await recovery!.getStateAsync()).toMatchObject({ pending: false });
}

beforeEach(() => {
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  faults.clear();
  phone.updates.clear();
  // `openApp` sets the remaining fields, except `process`: that keeps counting, so calls left over
  // from an earlier test never take effect.
  Object.assign(phone, {
    package: { build: "1", id: "package-1", createdAt: 1 },
    source: { offers: null, connection: "good" },
    file: null,
    refusesFiles: false,
    chosenHeaders: null,
    headersOfBuild: "",
  });
});

test("an update that has proved healthy runs at every start", async () => {
  await installHealthyUpdate("a", 2);
  expect((await open()).shows).toBe("a");
  await installHealthyUpdate("b", 3);
  expect((await open()).shows).toBe("b");
});

test("an update runs again, however often the agent left the open app before it could prove healthy", async () => {
  let { shows, recovery } = await update("a", 2);
  // With the restart in `update`, "a" starts five times, more than the three starts that the next
  // test allows an update that never opens.
  for (let start = 1; start <= 4; start += 1) {
    await recovery!.setInFrontAsync(false, true);
    ({ shows, recovery } = await open());
    expect(shows).toBe("a");
  }
  await recovery!.setInFrontAsync(false, true);
  // Back in front, the app now ends in the foreground, which counts against the update.
  await recovery!.setInFrontAsync(true, true);
  expect((await open()).shows).toBe("package-1");
});

test("an update that never opens the app is rolled back after it was closed three times while starting", async () => {
  let { shows, recovery } = await update("a", 2);
  for (const next of ["a", "a", "package-1"]) {
    expect(shows).toBe("a");
    // Switching to another app and back doesn't count as another start.
    for (const isInFront of [false, true, false]) await recovery!.setInFrontAsync(isInFront, false);
    ({ shows, recovery } = await open());
    expect(shows).toBe(next);
  }
  expect((await recovery!.getStateAsync()).rejected).toBe('["a"]');
});

test("a crash rolls back an update on trial, but not one that has proved healthy", async () => {
  await installHealthyUpdate("a", 2);
  expect(await loadBundle().rollBackIfOnTrial()).toBe(true);
  // `rollBackIfOnTrial` also returns true if nothing is on trial, so only this line shows that the
  // app stayed as it was.
  expect(phone.restarts).toBe(false);

  await update("b", 3, "after the first screen");
  expect(await loadBundle().rollBackIfOnTrial()).toBe(true);
  expect((await untilAtRest()).shows).toBe("a");

  // expo-updates has deleted "a" by now.
  await update("c", 4, "after the first screen");
  // Only the newest older update is kept. "b" (created at 3) takes that place from "a" (2), and
  // the APK's own bundle went when "b" started, so neither restart finds a bundle.
  expect(await loadBundle().rollBackIfOnTrial()).toBe(false);
});

describe.each([0, 1, 2])("after %i good updates", (count) => {
  // The update to return to: "package-1" after 0 good updates, "a" after 1, "b" after 2.
  const earlier = ["package-1", "a", "b"][count];

  beforeEach(async () => {
    for (const [index, id] of ["a", "b"].slice(0, count).entries()) await installHealthyUpdate(id, 2 + index);
  });

  it.each<Fault>(["while loading", "after the first screen", "before the first line"])(
    "one that fails %s is rolled back, and never downloaded again",
    async (fault) => {
      const updated = await update("bad", 8, fault);
      expect(updated.shows).toBe(fault === "while loading" ? earlier : null);
      // The failure after the restart isn't counted. The first opening raises `failedStarts` from
      // 0 to 1, so the second finds nothing to launch and the app selects the earlier update for
      // the third.
      if (fault === "before the first line") {
        // Only expo-updates can roll this back, at the second start, and it only knows the APK's own bundle.
        expect((await open()).shows).toBeNull();
        expect((await open()).shows).toBe("package-1");
      }
      const reopened = await open();
      expect(reopened.shows).toBe(earlier);
      // A late report for an update that is no longer on trial must not lift its rejection.
      await reopened.recovery!.markHealthyAsync("bad");
      expect((await reopened.recovery!.getStateAsync()).rejected).toBe('["bad"]');
      await installHealthyUpdate("better", 9);
    },
  );
});

test("an update is rolled back even if the storage is what fails", async () => {
  await installHealthyUpdate("a", 2);
  mockStorageFails = true;
  expect((await update("bad", 3, "while loading")).shows).toBe("a");
  // `beforeEach` doesn't reset this flag, so it would leak into the later tests.
  mockStorageFails = false;
});

test("the app opens on the APK's own bundle if expo-updates has deleted the earlier update", async () => {
  await installHealthyUpdate("a", 2);
  await update("bad", 3, "while loading");
  // "bad" (3) pushed out the APK's own bundle and "worse" (4) pushes out "a" (2), so no restart is
  // possible and the rollback screen stays.
  expect((await update("worse", 4, "while loading")).shows).toBeNull();
  expect((await open()).shows).toBe("package-1");
  await installHealthyUpdate("b", 5);

  phone.package = { build: "2", id: "package-2", createdAt: 6 };
  const { recovery } = await open();
  // A new APK drops the healthy update, but the rejected ones stay known.
  expect((await recovery!.getStateAsync()).rejected).toBe('["bad","worse"]');
});

test("a newer APK runs its own bundle, and only downloads newer updates", async () => {
  await installHealthyUpdate("a", 2);
  phone.package = { build: "2", id: "package-2", createdAt: 5 };
  expect((await open()).shows).toBe("package-2");

  // The first start of the new APK puts off every download. From the second on, "a" is refused for
  // its age, 2 against 5.
  const { shows, fetchUpdate } = await open();
  expect(shows).toBe("package-2");
  expect(await fetchUpdate!("a")).toEqual({ isNew: false });
  await installHealthyUpdate("b", 6);
});

test.each(["a", "b"])(
  "update %s, downloaded by an older APK, also runs in a newer one without it",
  async (id) => {
    await installHealthyUpdate("a", 4);
    phone.source = { offers: { id: "b", createdAt: 5 }, connection: "breaks" };
    await expect((await open()).fetchUpdate!("b")).rejects.toThrow();

    // Created at 3, this APK is older than both updates, so their age can't be why the download is
    // refused.
    phone.package = { build: "2", id: "package-2", createdAt: 3 };
    phone.source = { offers: { id, createdAt: 5 }, connection: "good" };
    const { shows, fetchUpdate } = await open();
    expect(shows).toBe("package-2");
    // expo-updates still has the old copy, whole or in part, which it would never start.
    expect(await fetchUpdate!(id)).toEqual({ isNew: false });
    // Opening again clears the old copies, so the update is stored anew with the header of build
    // 2.
    await installHealthyUpdate(id, 5);
  },
);

test("an update that is published before its pointer isn't downloaded instead of another one", async () => {
  phone.source.offers = { id: "b", createdAt: 3 };
  // The ids are compared before the download, so "b" isn't stored with the headers of "a" and can
  // still be installed.
  await expect((await open()).fetchUpdate!("a")).rejects.toThrow();
  await installHealthyUpdate("b", 3);
});

describe("the app ends", () => {
  beforeEach(() => installHealthyUpdate("a", 2));

  const fetchB = async () => {
    phone.source.offers = { id: "b", createdAt: 3 };
    return (await open()).fetchUpdate!("b");
  };

  test("during a download: the same update runs, and the download continues", async () => {
    phone.source.connection = "hangs";
    // Not awaited, as a hanging download never settles. `fetchB` also opens the app first, hence
    // the two waits.
    void fetchB();
    await settle();
    await settle();
    expect(phone.updates.get("b")).toMatchObject({ isComplete: false });
    expect((await open()).shows).toBe("a");
    phone.source.connection = "good";
    await installHealthyUpdate("b", 3);
  });

  test("before the restart: the update runs at the next start", async () => {
    await fetchB();
    expect((await open()).shows).toBe("b");
  });

  test("with request headers selected that no update has: the APK's own bundle runs", async () => {
    phone.chosenHeaders = { "sarvo-scripts-1": "b" };
    const { shows, recovery } = await open();
    expect(shows).toBe("package-1");
    expect(await recovery!.getStateAsync()).toMatchObject({ embeddedOnly: true });
    // An emergency launch rejects only an update on trial. None was, so "b" remains welcome.
    await installHealthyUpdate("b", 3);
  });
});

test.each(["none", "breaks"] as const)("nothing changes while the connection is: %s", async (connection) => {
  await installHealthyUpdate("a", 2);
  phone.source = { offers: { id: "b", createdAt: 3 }, connection };
  const { fetchUpdate } = await open();
  // "none" fails at the check, "breaks" only once a part of "b" is stored. Neither may change what
  // starts next.
  await expect(fetchUpdate!("b")).rejects.toThrow();
  expect((await open()).shows).toBe("a");
  phone.source.connection = "good";
  await installHealthyUpdate("b", 3);
});

describe("a phone that can't write files", () => {
  test("starts no new update", async () => {
    phone.refusesFiles = true;
    phone.source.offers = { id: "a", createdAt: 2 };
    // The download itself works. What fails is storing that the update is on trial.
    await expect((await open()).fetchUpdate!("a")).rejects.toThrow();
    expect((await open()).shows).toBe("package-1");
  });

  test("doesn't run an update whose starts it can't store", async () => {
    await installHealthyUpdate("a", 2);
    phone.source.offers = { id: "b", createdAt: 3 };
    await (
      await open()
    ).fetchUpdate!("b");
    phone.refusesFiles = true;
    expect((await open()).shows).toBe("a");
    // The second opening shows that the selection of "a" lasts although the trials file couldn't
    // be changed.
    expect((await open()).shows).toBe("a");
  });
});
