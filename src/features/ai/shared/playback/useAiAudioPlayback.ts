import { useApp } from "../../../../frame/AppContext";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { createAudioPlayer } from "../../../../platform/audio";
import { getAccountScope } from "../../../../services/session/accountScope";
import { createAudioPlayback } from "./audioPlayback";

/** The one audio player of a screen. It falls silent with the screen and with the account. */
export function useAiAudioPlayback() {
  const scope = getAccountScope(useApp().userInfo);
  const [state, playback] = useOwnedStore(scope, () => createAudioPlayback(createAudioPlayer()));
  return { scope, ...state, ...playback };
}
