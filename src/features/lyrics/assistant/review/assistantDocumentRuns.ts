export interface DocumentRun {
  /** How to perform what follows, in Latin letters and brackets. */
  direction: boolean;
  text: string;
}

const LABEL = /^\s*\[[A-Za-z][A-Za-z0-9 ,:;'-]*\]\s*$/;

/** Parts labelled lyrics into the labels and what is sung between them. */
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
