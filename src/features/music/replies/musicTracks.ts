import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord, type Values } from "../../../lib/values";
import { replyData } from "../../../services/replies";
import { trackTitle } from "../songTitle";
import { firstField } from "./readReply";

/** A finished track. If the server only sends its address, the optional fields are absent. */
export interface MusicTrack {
  id: string;
  /** The address for streaming. */
  url: string;
  /** Sent beside `url` by some servers, and then the one that is renewed. */
  streamUrl?: string;
  title: string;
  downloadUrl?: string;
  playbackExpiresAt?: string;
  format?: "mp3" | "wav";
  /** Seconds; null if unknown. */
  duration?: number | null;
  canCover?: boolean;
  canSeparate?: boolean;
  canConvertWav?: boolean;
  canReplace?: boolean;
  canExtend?: boolean;
  canLyricsTiming?: boolean;
  canCreateVideo?: boolean;
}

const LISTS = ["tracks", "results", "outputs", "audios", "audioUrls", "audio_urls"];

/** Returns the tracks of a reply, or of a record with `tracks`. */
export function getResults(reply: unknown): MusicTrack[] {
  const data = replyData(reply);
  const outer = asRecord(reply);
  const candidates = [...LISTS.map((name) => data[name]), outer.tracks, outer.results];
  const list = candidates.find(Array.isArray) as unknown[] | undefined;
  return (list ? list.map(readTrack) : [readOnlyTrack(data)]).filter(({ url }) => url);
}

function readTrack(entry: unknown, index: number): MusicTrack {
  const id = `cover_${index}`;
  if (typeof entry === "string") return { id, url: text(entry), title: trackTitle("", index) };

  const track = asRecord(entry);
  const url = text(firstField([track], "url", "streamUrl", "audioUrl", "audio_url"));
  return {
    id: text(firstField([track], "id", "trackId", "audioId")) || id,
    format: track.format === "wav" ? "wav" : "mp3",
    canCover: track.canCover === true,
    canSeparate: track.canSeparate === true,
    canConvertWav: track.canConvertWav === true,
    canReplace: track.canReplace === true,
    canExtend: track.canExtend === true,
    canLyricsTiming: track.canLyricsTiming === true,
    canCreateVideo: track.canCreateVideo !== false,
    url,
    streamUrl: text(track.streamUrl),
    downloadUrl: downloadAddress(track) || url,
    playbackExpiresAt: text(firstField([track], "playbackExpiresAt", "playback_expires_at")),
    title: trackTitle(text(firstField([track], "title", "name")), index),
    duration: durationOf(track),
  };
}

/** A reply without a list can have a single track. */
function readOnlyTrack(data: Values): MusicTrack {
  const url = text(firstField([data], "audioUrl", "audio_url", "url", "downloadUrl"));
  return {
    id: "cover_0",
    url,
    downloadUrl: downloadAddress(data) || url,
    title: trackTitle(text(data.title)),
    duration: durationOf(data),
  };
}

const downloadAddress = (record: Values) => text(firstField([record], "downloadUrl", "download_url"));
const durationOf = ({ duration }: Values) => toNumber(duration) || null;
