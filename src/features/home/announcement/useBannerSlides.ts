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
  /** The local copies for this list and version. */
  copies: readonly LocalCopy[];
}

/** The carousel's pages with their local copies. A new list or version starts without copies. */
export function useBannerSlides(media: readonly BannerMediaItem[], version: string): BannerSlide[] {
  const [held, setHeld] = useState<Held>({ media, version, copies: [] });
  const isHeld = held.media === media && held.version === version;
  if (!isHeld) setHeld({ media, version, copies: [] });

  useEffect(() => makeCopies(picturesToPrepare(media), version, setHeld), [media, version]);

  return withLocalCopies(media, isHeld ? held.copies : []);
}

/** Downloads the video unless there is a copy on the phone. Returns the address to play. */
export async function fetchVideo(
  video: BannerMediaItem,
  onProgress: (share: number) => void,
): Promise<string> {
  const [made] = await prepareRemoteMedia([video], { scope: HOME_BANNER_SCOPE, onProgress });
  return made?.uri ?? video.url;
}

/** Makes the copies one after the other, so that the first is shown soon. Returns the function that cancels this. */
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
  // Try again what has failed, for example on a bad connection or before the sign-in of a Wi-Fi network.
  const stopListening = onForeground(make);
  return () => {
    isWanted = false;
    stopListening();
  };
}
