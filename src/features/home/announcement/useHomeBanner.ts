import { useEffect, useEffectEvent, useRef, useState } from "react";
import { invalidateRemoteMediaScope } from "../../../files/remoteMedia";
import { onForeground } from "../../../platform/appState";
import { API } from "../../../services/api";
import { NO_BANNER, readHomeBanner, withKeptMedia } from "./homeBanner";
import { HOME_BANNER_SCOPE } from "./useBannerSlides";

const load = (force: boolean) => API.getHomeConfig(force).catch(() => null);

/** The announcement as last known, looked at again at every return to the app; `refresh` asks the server. */
export function useHomeBanner() {
  const [banner, setBanner] = useState(NO_BANNER);
  const shown = useRef(NO_BANNER);

  const look = async (force: boolean, isWanted = () => true) => {
    const config = await load(force);
    if (!config || !isWanted()) return;
    const before = shown.current;
    const latest = withKeptMedia(readHomeBanner(config), before);
    // The pictures of an announcement that is the same stay on the phone.
    if (force && latest.edition !== before.edition) {
      await invalidateRemoteMediaScope(HOME_BANNER_SCOPE).catch(() => undefined);
    }
    shown.current = latest;
    setBanner(latest);
  };
  const lookAgain = useEffectEvent((isWanted: () => boolean) => void look(false, isWanted));

  useEffect(() => {
    let isMounted = true;
    const isWanted = () => isMounted;
    lookAgain(isWanted);
    const stop = onForeground(() => lookAgain(isWanted));
    return () => {
      isMounted = false;
      stop();
    };
  }, []);

  return { banner, refresh: () => look(true) };
}
