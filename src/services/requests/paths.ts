import { PAID_PATHS } from "./paidPaths";

/** What the request pipeline knows about each path. A path is the endpoint without its query. */

export const REQUEST_TIMEOUT_MS = 25_000;
export const FINANCE_REPORT_TIMEOUT_MS = 45_000;
export const OPERATION_EXECUTION_TIMEOUT_MS = 120_000;
export const AI_EXECUTION_TIMEOUT_MS = 180_000;

/** Always signed in public mode, and sent even if the secure session can't be read. */
export const PUBLIC_AUTH_ENDPOINTS: ReadonlySet<string> = new Set([
  "/api/auth/login",
  "/api/auth/sms/challenge",
  "/api/auth/approval/status",
]);

/** A rejected session in a reply to these isn't the stored one, so no renewal is tried. */
export const RENEWAL_EXEMPT_ENDPOINTS: ReadonlySet<string> = new Set([
  "/api/auth/login",
  "/api/auth/sms/challenge",
]);

export const AI_EXECUTION_PREFIXES: readonly string[] = [
  "/api/images/",
  "/api/video/",
  "/api/music/",
  "/api/voice/",
];

export const OPERATION_EXECUTION_ENDPOINTS: ReadonlySet<string> = new Set(
  [...PAID_PATHS].filter(([, { isSlow }]) => isSlow).map(([path]) => path),
);

export function getRequestTimeoutMs(path: string): number {
  if (path === "/api/finance/report") return FINANCE_REPORT_TIMEOUT_MS;
  if (AI_EXECUTION_PREFIXES.some((prefix) => path.startsWith(prefix))) return AI_EXECUTION_TIMEOUT_MS;
  if (OPERATION_EXECUTION_ENDPOINTS.has(path)) return OPERATION_EXECUTION_TIMEOUT_MS;
  return REQUEST_TIMEOUT_MS;
}

export const isPaidOrder = (path: string): boolean => PAID_PATHS.get(path)?.isOrder === true;

export const shouldAttachOperationReference = (path: string): boolean =>
  PAID_PATHS.get(path)?.hasReference === true;
