import { useSyncExternalStore } from "react";
import { createStore } from "../../../../lib/store";
import type { AiResultRecord } from "./aiResultRepository";

export interface ResultCopy {
  /** How much of the file has come, 0 to 1; null as long as its size is not known. */
  share: number | null;
  /** It could not be brought or kept: only its link is left. */
  hasFailed: boolean;
}

/** The copies of results that are on their way to the phone, or came to nothing in this run, by their links. */
const copies = createStore<Readonly<Record<string, ResultCopy>>>({});

export function noteResultCopy(url: string, copy: ResultCopy): void {
  const known = copies.snapshot()[url];
  if (known?.share !== copy.share || known.hasFailed !== copy.hasFailed) copies.update({ [url]: copy });
}

export function useResultCopy(url: string): ResultCopy | undefined {
  return useSyncExternalStore(copies.subscribe, () => copies.snapshot()[url]);
}

/** Shown from its link meanwhile, the result would come twice. */
export function useIsCopyComing({ localUri, url }: AiResultRecord): boolean {
  const copy = useResultCopy(url ?? "");
  return Boolean(url) && !localUri && !copy?.hasFailed;
}
