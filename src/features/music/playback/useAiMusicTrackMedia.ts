/*
 * Connects the audio player and the file downloads to the resolvers that renew links. Playback and
 * downloads of finished tracks share one resolver, so a link renewed for one can serve the other.
 * The resolvers are replaced when the player's scope changes.
 */
import { useState } from "react";
import { API } from "../../../services/api";
import { captureOwner } from "../../../services/session/owner";
import { useAiAudioPlayback } from "../../ai/shared/playback/useAiAudioPlayback";
import { useAiMediaTransfer } from "../../ai/shared/playback/useAiMediaTransfer";
import {
  createMusicGeneratedResolver,
  createMusicOriginalResolver,
  type MusicPlaybackSource,
} from "./linkRenewal";

export type MusicTrackMedia = ReturnType<typeof useAiMusicTrackMedia>;

/** Plays and saves the studio's tracks and recordings. Expired links are renewed. */
export function useAiMusicTrackMedia() {
  const { togglePlayback, ...playback } = useAiAudioPlayback();
  const { states, run, cancel } = useAiMediaTransfer({ category: "ai-music", extension: "mp3" });
  const { scope } = playback;
  // Kept in state because the resolvers hold the renewed links, which would be lost if they were
  // created on each render. Setting state during rendering makes React render again at once with
  // the new scope's resolvers.
  const [held, setHeld] = useState(() => createResolvers(scope));
  if (held.scope !== scope) setHeld(createResolvers(scope));

  /** For a finished track. */
  async function downloadLink(source: MusicPlaybackSource, hasRunOut: boolean): Promise<string> {
    // Falls back from the download address to the streaming address, and then to an empty string.
    const { streamUrl = "", downloadUrl = streamUrl } = await held.generated(source, hasRunOut);
    return downloadUrl;
  }

  return {
    ...playback,
    togglePlayback(key: string, source: MusicPlaybackSource): Promise<void> {
      if (source.originalOrderId) {
        const resolveSource = (hasRunOut: boolean) => held.original(source, hasRunOut);
        return togglePlayback(key, { ...source, preferLocal: true, resolveSource });
      }
      // Without an order there is nothing to renew from, so the source goes to the player without
      // `resolveSource`.
      if (!source.generatedOrderId) return togglePlayback(key, source);
      const resolveSource = (hasRunOut: boolean) => held.generated(source, hasRunOut);
      return togglePlayback(key, { ...source, resolveSource });
    },
    downloadStates: states,
    downloadLink,
    downloadTrack: (key: string, fileName: string, source: MusicPlaybackSource) =>
      run({
        key,
        fileName,
        localUri: playback.copyOf(key),
        // A function instead of an address, so the link is resolved when the transfer asks for it
        // and can be asked for again as expired.
        url: (hasRunOut) => downloadLink(source, hasRunOut),
      }),
    cancelDownload: cancel,
  };
}

/** Each account has its own, so no renewed link is used by another account. */
function createResolvers(scope: string) {
  // The owner is captured here, when the resolvers are created, and not at each request. A reply
  // for an earlier account is therefore refused.
  const options = { lookup: API.getAiMusicCoverHistory, isCurrent: captureOwner() };
  return {
    scope,
    generated: createMusicGeneratedResolver(options),
    original: createMusicOriginalResolver(options),
  };
}
