/** What the engine that replaces the app's scripts tells of the ones that run now. */
export interface UpdatesEngineStatus {
  /** Whether this build can look for updates at all. */
  readonly isEnabled: boolean;
  readonly updateId: string | null;
  readonly runtimeVersion: string | null;
  readonly manifest: { id?: string; runtimeVersion?: string; metadata?: object } | null;
  /** The scripts that came with the package are running. */
  readonly isEmbeddedLaunch: boolean;
}

export interface FetchedUpdate {
  isNew: boolean;
  /** Of the update that the engine holds now. */
  manifest?: { id?: string; runtimeVersion?: string; createdAt?: string };
}

export interface UpdatesEngine extends UpdatesEngineStatus {
  /** Goes with every later question to the update source. */
  setExtraParamAsync(name: string, value: string): Promise<void>;
  fetchUpdateAsync(): Promise<FetchedUpdate>;
  /** Restarts the app on the newest update that is held. */
  reloadAsync(): Promise<void>;
}

/** `downloadProgress` is a fraction of 1. */
export type UseUpdatesEngine = () => { downloadProgress?: number };
