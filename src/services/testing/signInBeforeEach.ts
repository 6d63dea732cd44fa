import { sandboxBalance, signInToSandbox, type SandboxAccount } from "./sandbox";

/**
 * Signs in to a new account before each test of a file. After the test, closes what it opened, and restores mocks and
 * the real timers.
 */
export function signInBeforeEach({ balance }: { balance: number }) {
  // One object for all tests, so that a file can name it at its top. Each test's account replaces the fields.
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
    /** Takes the functions that close what the test has opened. */
    closeAfterTest: (...opened: (() => void)[]) => void closes.push(...opened),
    /** Closes it earlier, as if the user left the screen. */
    closeAll,
    /** The sum that the account has paid during the test. */
    paid: async () => balance - (await sandboxBalance()),
  };
}
