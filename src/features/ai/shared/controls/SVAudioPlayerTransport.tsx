import { useSyncExternalStore } from "react";
import type { AudioPlayer } from "../../../../platform/audio";
import { SVAudioTransport, type SVAudioTransportProps } from "./SVAudioTransport";

interface SVAudioPlayerTransportProps extends Omit<SVAudioTransportProps, "status"> {
  player: AudioPlayer | null;
}

/** Follows the player while it has this sound; of several on a screen only that one is drawn again and again. */
export function SVAudioPlayerTransport({ player, ...props }: SVAudioPlayerTransportProps) {
  return props.active && player ? (
    <LiveTransport player={player} {...props} />
  ) : (
    <SVAudioTransport {...props} status={null} />
  );
}

function LiveTransport({ player, ...props }: SVAudioPlayerTransportProps & { player: AudioPlayer }) {
  return <SVAudioTransport {...props} status={useSyncExternalStore(player.subscribe, player.snapshot)} />;
}
