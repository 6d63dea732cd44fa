import { useEffect, useState, type Dispatch, type SetStateAction } from "react";
import { prepareRemoteMedia } from "../../../files/remoteMedia";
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

/** The carousel's pages, drawn from local copies once those are there. Another list or version starts afresh. */
export function useBannerSlides(
  media: readonly BannerMediaItem[],
  version: string,
  currentIndex: number,
): BannerSlide[] {
  const [held, setHeld] = useState<Held>({ media, version, copies: [] });
  const isHeld = held.media === media && held.version === version;
  if (!isHeld) setHeld({ media, version, copies: [] });

  useEffect(() => makeCopies(picturesToPrepare(media), version, setHeld), [media, version]);
  const current = media[currentIndex];
  useEffect(() => {
    // A video is worth its download only once it is looked at.
    return current?.type === "video" ? makeCopies([current], version, setHeld) : undefined;
  }, [current, version]);

  return withLocalCopies(media, isHeld ? held.copies : []);
}

/** Gives the function after which the copies are no longer taken in. */
function makeCopies(
  items: readonly Preparable[],
  version: string,
  setHeld: Dispatch<SetStateAction<Held>>,
): () => void {
  let isWanted = true;
  prepareRemoteMedia(items, { scope: HOME_BANNER_SCOPE, version }).then(
    (made) => {
      if (isWanted) setHeld((held) => ({ ...held, copies: [...held.copies, ...made] }));
    },
    () => undefined,
  );
  return () => {
    isWanted = false;
  };
}
