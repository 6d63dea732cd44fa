import { recordOtaStartupFailure } from "../../features/updates/ota/startupFailure";
import { text } from "../../lib/text";
import { asRecord } from "../../lib/values";
import { storage } from "../../platform/storage";
import { getBootStage } from "./bootStage";

export const LAST_RUNTIME_ERROR_KEY = "@sarvo_last_runtime_error";

interface RuntimeErrorRecord {
  source: string;
  bootStage: string;
  platform: "android";
  time: string;
  message: string;
  name: string;
  stack: string;
  extra: object;
}

/** Stores the error for the support team. Never rejects, so that error handlers may call it. */
export async function saveRuntimeError(source: string, error: unknown, extra: object = {}): Promise<void> {
  recordOtaStartupFailure();
  const record: RuntimeErrorRecord = {
    source,
    bootStage: getBootStage(),
    platform: "android",
    time: new Date().toISOString(),
    ...detailsOf(error),
    extra,
  };
  await storage.setItem(LAST_RUNTIME_ERROR_KEY, JSON.stringify(record, null, 2)).catch(() => undefined);
  console.error("SARVO_RUNTIME_ERROR:", record);
}

/** The report that the crash screen shows and copies. */
export function runtimeErrorReport(source: string, error: unknown, componentStack?: string): string {
  return [
    `Source: ${source || "unknown"}`,
    `BootStage: ${getBootStage()}`,
    "Platform: android",
    "",
    errorText(error),
    componentStack ? `\nComponent Stack:\n${componentStack}` : "",
  ].join("\n");
}

/** Reads the fields of any object like an error, as native errors aren't always instances of `Error`. */
function detailsOf(error: unknown): { message: string; name: string; stack: string } {
  const { message, name, stack } = asRecord(error);
  return {
    message: text(message) || (error ? String(error) : "Unknown error"),
    name: text(name) || "Error",
    stack: text(stack),
  };
}

function errorText(error: unknown): string {
  if (!error) return "Unknown error";
  if (typeof error === "string") return error;
  const { message, name, stack } = detailsOf(error);
  return `${name}: ${message}${stack ? `\n\n${stack}` : ""}`;
}
