import { createStore } from "../../lib/store";

export interface ScannerOptions {
  timeoutMs: number;
  /** How many readings must agree. */
  minStableHits: number;
  throttleMs: number;
  title: string;
  hint: string;
}

interface ScannerReply {
  rawText: string;
  phone: string;
  cancelled: boolean;
  errorCode: string;
  message: string;
  durationMs: number;
}

export interface OpenScan {
  options: ScannerOptions;
  end: (outcome: Partial<ScannerReply>) => void;
}

/** The scan that a caller waits for. The app's own scanner screen is shown while there is one. */
export const openScan = createStore<{ scan: OpenScan | null }>({ scan: null });

/** Reads a number through the camera. */
export const SarvoNumberScanner = {
  startScannerAsync(options: ScannerOptions): Promise<ScannerReply> {
    openScan.snapshot().scan?.end({ cancelled: true });
    return new Promise((resolve) => {
      const startedAt = Date.now();
      const scan: OpenScan = {
        options,
        end(outcome) {
          if (openScan.snapshot().scan !== scan) return;
          openScan.update({ scan: null });
          const durationMs = Date.now() - startedAt;
          resolve({
            rawText: "",
            phone: "",
            cancelled: false,
            errorCode: "",
            message: "",
            durationMs,
            ...outcome,
          });
        },
      };
      openScan.update({ scan });
    });
  },
};
