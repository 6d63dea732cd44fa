import { useEffect, useState } from "react";
import { invalidateRemoteMediaScope } from "../../../files/remoteMedia";
import { onForeground } from "../../../platform/appState";
import { API } from "../../../services/api";
import type { HomeConfig } from "../../../services/catalogs/homeConfig";
import { NO_BANNER, readHomeBanner } from "./homeBanner";
import { HOME_BANNER_SCOPE } from "./useBannerSlides";

const load = (force: boolean) => API.getHomeConfig(force).catch(() => null);

/** The announcement as last known, looked at again at every return to the app; `refresh` asks the server. */
export function useHomeBanner() {
  const [config, setConfig] = useState<HomeConfig | null>(null);

  useEffect(() => {
    let isWanted = true;
    const loadHomeBanner = async () => {
      const latest = await load(false);
      if (isWanted && latest) setConfig(latest);
    };
    void loadHomeBanner();
    const stop = onForeground(() => void loadHomeBanner());
    return () => {
      isWanted = false;
      stop();
    };
  }, []);

  const refresh = async () => {
    const held = await load(false);
    const latest = await load(true);
    if (!latest) return;
    // Without a connection the held configuration comes back: then its pictures must stay on the phone.
    if (latest !== held) await invalidateRemoteMediaScope(HOME_BANNER_SCOPE).catch(() => undefined);
    setConfig(latest);
  };
  return { banner: config ? readHomeBanner(config) : NO_BANNER, refresh };
}
