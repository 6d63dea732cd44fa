import { useSyncExternalStore } from "react";
import type { AudioPlayer } from "../../../../platform/audio";
import { SVAudioTransport, type SVAudioTransportProps } from "./SVAudioTransport";

interface SVAudioPlayerTransportProps extends Omit<SVAudioTransportProps, "status"> {
  player: AudioPlayer | null;
}

/** Subscribes to the player only while it has this sound, so that only one of several transports keeps rendering. */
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
