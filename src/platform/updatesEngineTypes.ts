/** What expo-updates reports about the running update. */
export interface UpdatesEngineStatus {
  /** Whether this build can look for updates at all. */
  readonly isEnabled: boolean;
  readonly updateId: string | null;
  readonly runtimeVersion: string | null;
  readonly manifest: { id?: string; runtimeVersion?: string; metadata?: object } | null;
  /** The bundle that came with the APK is running. */
  readonly isEmbeddedLaunch: boolean;
}

export interface FetchedUpdate {
  isNew: boolean;
  /** The manifest of the newest downloaded update. */
  manifest?: { id?: string; runtimeVersion?: string; createdAt?: string };
}

export interface UpdatesEngine extends UpdatesEngineStatus {
  /** The parameter is sent with every later request for an update. */
  setExtraParamAsync(name: string, value: string): Promise<void>;
  fetchUpdateAsync(): Promise<FetchedUpdate>;
  /** Restarts the app on the newest downloaded update. */
  reloadAsync(): Promise<void>;
}

/** `downloadProgress` is a fraction of 1. */
export type UseUpdatesEngine = () => { downloadProgress?: number };
