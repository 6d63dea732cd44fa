const NEEDS_ESCAPES = /["\\\u0000-\u001f\ud800-\udfff]/;

/**
 * The JSON text that is signed and sent. It has sorted keys and no white space, so that it doesn't depend on the order
 * in which a record was built. Undefined if the value is.
 */
export function stableStringify(value: unknown): string | undefined {
  if (typeof value === "string") return quoted(value);
  if (typeof value !== "object" || value === null) return JSON.stringify(value);
  return Array.isArray(value) ? listText(value) : recordText(value as Record<string, unknown>);
}

function quoted(value: string): string {
  return NEEDS_ESCAPES.test(value) ? JSON.stringify(value) : `"${value}"`;
}

function listText(list: readonly unknown[]): string {
  let elements = "";
  for (let index = 0; index < list.length; index += 1) {
    elements += (index ? "," : "") + (stableStringify(list[index]) ?? "null");
  }
  return `[${elements}]`;
}

function recordText(record: Readonly<Record<string, unknown>>): string {
  let members = "";
  for (const key of Object.keys(record).sort()) {
    const member = stableStringify(record[key]);
    if (member !== undefined) members += `${members ? "," : ""}${quoted(key)}:${member}`;
  }
  return `{${members}}`;
}
