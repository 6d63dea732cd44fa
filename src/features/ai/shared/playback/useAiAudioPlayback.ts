import { useApp } from "../../../../frame/AppContext";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { createAudioPlayer } from "../../../../platform/audio";
import { getAccountScope } from "../../../../services/session/accountScope";
import { createAudioPlayback } from "./audioPlayback";

/** A screen's only audio player. It stops when the screen closes or the account changes. */
export function useAiAudioPlayback() {
  const scope = getAccountScope(useApp().userInfo);
  const [state, playback] = useOwnedStore(scope, () => createAudioPlayback(createAudioPlayer()));
  return { scope, ...state, ...playback };
}
