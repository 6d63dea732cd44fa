/**
 * The JSON text that is signed and sent: sorted keys and no white space, so that it does not depend on the order in
 * which a record was built. An absent value gives no text.
 */
export function stableStringify(value: unknown): string | undefined {
  if (typeof value !== "object" || value === null) return JSON.stringify(value);

  if (Array.isArray(value)) {
    return `[${Array.from(value, (element) => stableStringify(element) ?? "null").join(",")}]`;
  }

  const record = value as Record<string, unknown>;
  const members: string[] = [];
  for (const key of Object.keys(record).sort()) {
    const member = stableStringify(record[key]);
    if (member !== undefined) members.push(`${JSON.stringify(key)}:${member}`);
  }
  return `{${members.join(",")}}`;
}
