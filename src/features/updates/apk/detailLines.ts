/*
 * Turns an announcement into the short lines shown to the user. Each field is first reduced to
 * plain text, then split into cleaned lines with its own limit, and finally all lines are joined
 * without repeats.
 */
import { toNumber } from "../../../lib/numbers";
import { singleSpaced } from "../../../lib/text";
import type { UpdateInfo } from "./apkRules";

const MAX_LINES = 12;
const NOTHING_TOLD = "اضغط على الشريط لبدء تنزيل التحديث أو تثبيته.";

/** Reads a text of the announcement, which may also be a list. */
export function normalizeUpdateDetailText(value: unknown): string {
  if (Array.isArray(value)) return value.map(normalizeUpdateDetailText).filter(Boolean).join("\n").trim();
  // Catches null too, whose `typeof` is "object".
  if (typeof value === "object" || value === undefined) return "";
  const written = String(value).replace(/\r/g, "\n").trim();
  // Drops a missing value that was turned into a word before it got here.
  return /^(null|undefined)$/i.test(written) ? "" : written;
}

type DetailedUpdate = Partial<Pick<UpdateInfo, "versionName" | "versionCode">> &
  Partial<Record<"subtitle" | "notes" | "changelog", unknown>>;

/** Describes the update in at most 12 different lines. */
export function buildUpdateDetailLines(info: DetailedUpdate, fallbackSubtitle: string): string[] {
  // The parts allow 1 + 2 + 5 + 6 = 14 lines, so the last two can fall to the limit of 12.
  const lines = [
    ...versionLine(info),
    ...detailLines(info.subtitle || fallbackSubtitle, 2),
    ...detailLines(info.notes, 5),
    ...detailLines(info.changelog, 6),
  ];
  const seen = new Set<string>();
  const distinct = lines.filter((line) => {
    const key = singleSpaced(line);
    // `add` returns the set, which is truthy, so a new line is recorded and kept in one step.
    return key && !seen.has(key) && seen.add(key);
  });
  return distinct.length ? distinct.slice(0, MAX_LINES) : [NOTHING_TOLD];
}

function versionLine({ versionName, versionCode }: DetailedUpdate): string[] {
  const name = normalizeUpdateDetailText(versionName);
  const code = toNumber(versionCode);
  if (!name && code <= 0) return [];
  return [`الإصدار: ${name || "تحديث جديد"}${code > 0 ? ` • Build ${code}` : ""}`];
}

function detailLines(value: unknown, limit: number): string[] {
  return normalizeUpdateDetailText(value)
    .split(/\n+/)
    .map((line) => line.replace(/^[\s•\-–—]+/, "").trim())
    .filter(Boolean)
    .slice(0, limit);
}
