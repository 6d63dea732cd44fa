import { useEffect, useState } from "react";
import { invalidateRemoteMediaScope } from "../../../files/remoteMedia";
import { serialByKey } from "../../../lib/serialQueue";
import { onForeground } from "../../../platform/appState";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { NO_BANNER, readHomeBanner, withKeptMedia, type HomeBanner } from "./homeBanner";
import { HOME_BANNER_SCOPE } from "./useBannerSlides";

const EDITION_KEY = "@sarvo_home_banner_edition";

/** Returns null if no configuration is known. */
async function loadBanner(force: boolean): Promise<HomeBanner | null> {
  const config = await API.getHomeConfig(force).catch(() => null);
  if (!config) return null;
  const banner = readHomeBanner(config);
  await dropOldPictures(banner);
  return banner;
}

/** Deletes the pictures on the phone if they belong to another announcement. */
const dropOldPictures = ({ edition }: HomeBanner): Promise<void> =>
  serialByKey(EDITION_KEY, async () => {
    const before = await storage.getItem(EDITION_KEY).catch(() => null);
    if (before === edition) return;
    if (before !== null) await invalidateRemoteMediaScope(HOME_BANNER_SCOPE).catch(() => undefined);
    await storage.setItem(EDITION_KEY, edition).catch(() => undefined);
  });

/** The last known announcement, read again when the app comes to the foreground. `refresh` gets it from the server. */
export function useHomeBanner() {
  const [banner, setBanner] = useState(NO_BANNER);

  useEffect(() => {
    let isMounted = true;
    const look = async () => {
      const latest = await loadBanner(false);
      if (isMounted && latest) setBanner((shown) => withKeptMedia(latest, shown));
    };
    void look();
    const stop = onForeground(() => void look());
    return () => {
      isMounted = false;
      stop();
    };
  }, []);

  const refresh = async () => {
    const latest = await loadBanner(true);
    if (latest) setBanner((shown) => withKeptMedia(latest, shown));
  };
  return { banner, refresh };
}
