import { plainAmount } from "../../../lib/typedAmount";
import { LYRIC_VIDEO_DEFAULTS, type LyricVideoOptions } from "../../lyrics/video";
import type { MusicProcessingCapabilities, MusicSeparationMode } from "../catalog/coverCatalog";
import { trackSource, type MusicPlaybackSource } from "../playback/linkRenewal";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTrack } from "../replies/musicTracks";
import type { MusicQuote } from "../replies/readReply";
import { musicSourcePayload, type PhoneRecording } from "../source/musicSource";
import type { MusicProcess } from "./trackProcesses";

/** A song tool's settings, as entered so far. Each operation uses its own fields. */
export interface MusicProcessingComposer extends LyricVideoOptions {
  operation: MusicProcess;
  /** Names a track of the library or an earlier upload; empty for a recording of the phone. */
  sourceOrderId: string;
  sourceAudioId: string;
  /** A recording of the phone. */
  audio: PhoneRecording | null;
  /** The recording is being uploaded. Nothing has been paid yet. */
  isUploading: boolean;
  sourceTitle: string;
  /** Seconds; 0 if unknown. */
  sourceDuration: number;

  separationMode: MusicSeparationMode | "";
  /** For "split_stem_advanced". */
  stemName: string;

  /** Seconds, as typed. */
  continueAt: string;
  infillStartS: string;
  infillEndS: string;
  /** For the new song. */
  title: string;
  style: string;
  tags: string;
  prompt: string;
  /** The lyrics of the new part, and those of the whole song. */
  lyrics: string;
  fullLyrics: string;
  /** The song's lyrics, style and title are loading. Afterwards, the flags below say which the user must fill in. */
  editContextLoading: boolean;
  missingEditTitle: boolean;
  missingEditLyrics: boolean;
  missingEditTags: boolean;

  /** The links of a lyric video's song. */
  song: MusicPlaybackSource | null;
  /** The earlier order that has paid for the timing of the words, or empty. */
  reusableTimingOrderId: string;

  quote: (MusicQuote & { paymentMethod: string }) | null;
  error: string;
  /** The result of an earlier order, which costs nothing. */
  ready: { orderId: string; tracks: MusicTrack[] } | null;
}

/** The fields of an order and its track that are needed. */
export type ProcessedOrder = Pick<MusicOrder, "orderId" | "status" | "mediaExpired">;
export type ProcessedTrack = Pick<MusicTrack, "id" | "title"> & Partial<MusicTrack>;

const EMPTY = {
  ...LYRIC_VIDEO_DEFAULTS,
  sourceOrderId: "",
  sourceAudioId: "",
  audio: null,
  isUploading: false,
  sourceTitle: "",
  sourceDuration: 0,
  continueAt: "",
  infillStartS: "",
  infillEndS: "",
  title: "",
  style: "",
  tags: "",
  prompt: "",
  lyrics: "",
  fullLyrics: "",
  editContextLoading: false,
  missingEditTitle: false,
  missingEditLyrics: false,
  missingEditTags: false,
  song: null,
  reusableTimingOrderId: "",
  quote: null,
  error: "",
  ready: null,
} satisfies Partial<MusicProcessingComposer>;

const TAIL_S = 20;
const MAX_INFILL_S = 30;

const firstChoices = ({ separationModes, stemNames }: MusicProcessingCapabilities) => ({
  separationMode: separationModes[0] ?? ("" as const),
  stemName: stemNames[0] ?? "",
});

export function requestForTrack(
  operation: MusicProcess,
  { orderId }: ProcessedOrder,
  track: ProcessedTrack,
  server: MusicProcessingCapabilities,
  history: readonly MusicOrder[],
): MusicProcessingComposer {
  const duration = track.duration ?? 0;
  const opened: MusicProcessingComposer = {
    ...EMPTY,
    ...firstChoices(server),
    operation,
    sourceOrderId: orderId,
    sourceAudioId: track.id,
    sourceTitle: track.title,
    sourceDuration: duration,
  };
  switch (operation) {
    case "extend":
      return {
        ...opened,
        continueAt: seconds(duration > TAIL_S ? duration - TAIL_S : Math.max(duration / 2, 0.01)),
      };
    case "replace":
      return {
        ...opened,
        infillStartS: "0",
        infillEndS: seconds(Math.min(duration / 2, MAX_INFILL_S)),
        title: track.title,
        missingEditTitle: !track.title.trim(),
        editContextLoading: true,
      };
    case "lyrics_timing":
      return {
        ...opened,
        song: trackSource(orderId, track),
        reusableTimingOrderId: timingOf(history, orderId, track.id),
      };
    default:
      return opened;
  }
}

export const requestForRecording = (
  audio: PhoneRecording,
  server: MusicProcessingCapabilities,
): MusicProcessingComposer => ({
  ...EMPTY,
  ...firstChoices(server),
  operation: "separation",
  audio,
  sourceTitle: audio.fileName || "مقطع صوتي",
});

/** Rounds down to hundredths, as the server accepts no more. 1e-6 corrects floating-point errors such as 20.29 - 20. */
const seconds = (value: number) => String(Math.floor(value * 100 + 1e-6) / 100);

/** Returns the order that has paid for the timing of a track's words, or an empty text. */
export function timingOf(
  history: readonly MusicOrder[],
  sourceOrderId: string,
  sourceAudioId: string,
): string {
  const timing = history.find(
    (order) =>
      order.operation === "lyrics_timing" &&
      order.status === "completed" &&
      order.sourceOrderId === sourceOrderId &&
      order.sourceAudioId === sourceAudioId &&
      order.wordsCount > 0,
  );
  return timing?.orderId ?? "";
}

/** Returns what is sent to the server. The design of a lyric video stays on the phone. */
export function processingRequest(opened: MusicProcessingComposer) {
  const { operation, audio, sourceOrderId, sourceAudioId } = opened;
  const source = audio ? musicSourcePayload(audio) : { sourceOrderId, sourceAudioId };
  return { operation, ...source, ...settingsOf(opened) };
}

/** Names the track or the phone's recording that a request is about. */
export function trackOf(request: object): string {
  const source: Partial<Record<"sourceOrderId" | "sourceAudioId" | "fileName", string>> = request;
  const { sourceOrderId = "", sourceAudioId = "", fileName = "" } = source;
  return `${sourceOrderId} ${sourceAudioId} ${fileName}`;
}

function settingsOf(opened: MusicProcessingComposer) {
  const { title, style, tags, prompt, lyrics, fullLyrics, separationMode, stemName } = opened;
  switch (opened.operation) {
    case "separation":
      return { separationMode, ...(separationMode === "split_stem_advanced" && { stemName }) };
    case "extend":
      return { continueAt: plainAmount(opened.continueAt), title, style, lyrics };
    case "replace":
      return {
        infillStartS: plainAmount(opened.infillStartS),
        infillEndS: plainAmount(opened.infillEndS),
        prompt,
        tags,
        title,
        fullLyrics,
        lyrics,
      };
    default:
      return {};
  }
}
