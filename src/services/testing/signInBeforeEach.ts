import { sandboxBalance, signInToSandbox, type SandboxAccount } from "./sandbox";

/**
 * Signs in to a new account before each test of a file. After the test, calls the functions that `closeAfterTest` was
 * given, and restores mocks and the real timers.
 */
export function signInBeforeEach({ balance }: { balance: number }) {
  // Always the same object, so that a file can destructure it once. Each sign-in replaces its fields.
  const account = {} as SandboxAccount;
  const closes: (() => void)[] = [];
  const closeAll = () => closes.splice(0).forEach((close) => close());

  beforeEach(async () => {
    Object.assign(account, await signInToSandbox({ balance }));
  });

  afterEach(() => {
    closeAll();
    jest.restoreAllMocks();
    jest.useRealTimers();
  });

  return {
    account,
    /** Takes the functions that `open()` returns. */
    closeAfterTest(...opened: (() => void)[]) {
      closes.push(...opened);
    },
    /** Closes everything before the test ends, as if the user left the screen. */
    closeAll,
    /** The sum that the account has paid during the test. */
    paid: async () => balance - (await sandboxBalance()),
  };
}
