/** What the pipeline knows of single paths. A path is the endpoint without its query. */

export const REQUEST_TIMEOUT_MS = 25_000;
export const FINANCE_REPORT_TIMEOUT_MS = 45_000;
export const OPERATION_EXECUTION_TIMEOUT_MS = 120_000;
export const AI_EXECUTION_TIMEOUT_MS = 180_000;

/** Always signed in public mode, and sent even when the secure session cannot be read. */
export const PUBLIC_AUTH_ENDPOINTS: ReadonlySet<string> = new Set([
  "/api/auth/login",
  "/api/auth/sms/challenge",
  "/api/auth/approval/status",
]);

/** Here a rejected session says nothing about the stored one. */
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

export const OPERATION_EXECUTION_ENDPOINTS: ReadonlySet<string> = new Set([
  "/api/customer-transfers/execute",
  "/api/telecom/recharge",
  "/api/telecom/package",
  "/api/digital/execute",
  "/api/virtual-numbers/order",
  "/api/virtual-numbers/cancel",
  "/api/smm/order",
  "/api/smm/cancel",
  "/api/smm/refill",
  "/api/crypto/v2/deposit",
  "/api/crypto/v2/fx/execute",
  "/api/crypto/v2/send",
]);

const CREATES_PAID_WORK = /\/(create|generate)$/;

const OPERATION_REFERENCE_ENDPOINTS: ReadonlySet<string> = new Set([
  "/api/telecom/recharge",
  "/api/telecom/package",
  "/api/digital/execute",
  "/api/smm/order",
  "/api/music/cover/create",
  "/api/music/composition/create",
]);

export function getRequestTimeoutMs(path: string): number {
  if (path === "/api/finance/report") return FINANCE_REPORT_TIMEOUT_MS;
  if (AI_EXECUTION_PREFIXES.some((prefix) => path.startsWith(prefix))) return AI_EXECUTION_TIMEOUT_MS;
  if (OPERATION_EXECUTION_ENDPOINTS.has(path)) return OPERATION_EXECUTION_TIMEOUT_MS;
  return REQUEST_TIMEOUT_MS;
}

/** The wallet pays for what this path does. */
export function isPaidOrder(path: string): boolean {
  const isAiPath = AI_EXECUTION_PREFIXES.some((prefix) => path.startsWith(prefix));
  return OPERATION_EXECUTION_ENDPOINTS.has(path) || (isAiPath && CREATES_PAID_WORK.test(path));
}

export function shouldAttachOperationReference(path: string): boolean {
  return OPERATION_REFERENCE_ENDPOINTS.has(path);
}
