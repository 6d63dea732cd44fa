import { useSyncExternalStore } from "react";
import { createStore } from "../../../../lib/store";
import type { AiResultRecord } from "./aiResultRepository";

export interface ResultCopy {
  /** The received share of the file, 0 to 1; null while its size is unknown. */
  share: number | null;
  /** The file could not be downloaded or stored. Only its link is left. */
  hasFailed: boolean;
}

/** By link: the copies that are being downloaded, or that failed in this run. */
const copies = createStore<Readonly<Record<string, ResultCopy>>>({});

export function noteResultCopy(url: string, copy: ResultCopy): void {
  const known = copies.snapshot()[url];
  if (known?.share !== copy.share || known.hasFailed !== copy.hasFailed) copies.update({ [url]: copy });
}

export function useResultCopy(url: string): ResultCopy | undefined {
  return useSyncExternalStore(copies.subscribe, () => copies.snapshot()[url]);
}

/** While the copy is loading, the result isn't shown from its link, as that would download it twice. */
export function useIsCopyComing({ localUri, url }: AiResultRecord): boolean {
  const copy = useResultCopy(url ?? "");
  return Boolean(url) && !localUri && !copy?.hasFailed;
}
