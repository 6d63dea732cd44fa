export interface DocumentRun {
  /** True for a label, which says how to perform the next lines. It is in Latin letters and brackets. */
  direction: boolean;
  text: string;
}

const LABEL = /^\s*\[[A-Za-z][A-Za-z0-9 ,:;'-]*\]\s*$/;

/** Splits labelled lyrics into the labels and the sung text between them. */
export function assistantDocumentRuns(value: string): DocumentRun[] {
  const runs: DocumentRun[] = [];
  for (const line of value.split("\n")) {
    const direction = LABEL.test(line);
    const last = runs.at(-1);
    if (last && !last.direction && !direction) last.text += `\n${line}`;
    else runs.push({ direction, text: line });
  }
  return runs;
}
