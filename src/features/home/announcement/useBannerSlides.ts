import { useEffect, useState, type Dispatch, type SetStateAction } from "react";
import { prepareRemoteMedia } from "../../../files/remoteMedia";
import { createSingleFlight } from "../../../lib/singleFlight";
import { onForeground } from "../../../platform/appState";
import type { BannerMediaItem } from "../../../services/catalogs/homeConfig";
import {
  picturesToPrepare,
  withLocalCopies,
  type BannerSlide,
  type LocalCopy,
  type Preparable,
} from "./bannerSlides";

export const HOME_BANNER_SCOPE = "home-banner";

interface Held {
  media: readonly BannerMediaItem[];
  version: string;
  /** Made for this list in this version. */
  copies: readonly LocalCopy[];
}

/** The carousel's pages, drawn from local copies. Another list or version starts afresh. */
export function useBannerSlides(media: readonly BannerMediaItem[], version: string): BannerSlide[] {
  const [held, setHeld] = useState<Held>({ media, version, copies: [] });
  const isHeld = held.media === media && held.version === version;
  if (!isHeld) setHeld({ media, version, copies: [] });

  useEffect(() => makeCopies(picturesToPrepare(media), version, setHeld), [media, version]);

  return withLocalCopies(media, isHeld ? held.copies : []);
}

/** The address to play the film from: its copy on the phone, made now unless there is one. */
export async function bringFilm(film: BannerMediaItem, onProgress: (share: number) => void): Promise<string> {
  const [made] = await prepareRemoteMedia([film], { scope: HOME_BANNER_SCOPE, onProgress });
  return made?.uri ?? film.url;
}

/** One after the other, so that the first is soon seen. Gives the function after which no more are taken in. */
function makeCopies(
  items: readonly Preparable[],
  version: string,
  setHeld: Dispatch<SetStateAction<Held>>,
): () => void {
  let isWanted = true;
  const missing = new Set(items);
  const makeMissing = async () => {
    for (const item of missing) {
      if (!isWanted) return;
      const made = await prepareRemoteMedia([item], { scope: HOME_BANNER_SCOPE, version });
      if (made[0]?.cached) missing.delete(item);
      if (isWanted) setHeld((held) => ({ ...held, copies: [...held.copies, ...made] }));
    }
  };
  const singleFlight = createSingleFlight();
  const make = () => void singleFlight("copies", makeMissing).catch(() => undefined);
  make();
  // What didn't come over a bad line, or before the network's own sign-in, is tried again.
  const stopListening = onForeground(make);
  return () => {
    isWanted = false;
    stopListening();
  };
}
