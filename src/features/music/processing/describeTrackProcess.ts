/*
 * Turns an open song tool request into words, choices and files by which its order can be
 * recognised. The input is the request as it would be sent, from `processingRequest`, and
 * `describeRequest` gets a rule for each field: a function that describes it, or "invisible" for
 * one that says nothing to the user.
 */
import { describeRequest, type OrderDescription } from "../../../services/orderDescription";
import { orderedRecording } from "../../ai/shared/orderedWork";
import { formatPlaybackTime } from "../replies/formats";
import { processingRequest, type MusicProcessingComposer } from "./openRequest";
import { SEPARATION_MODES, stemLabel } from "./stems";

const typed = (words: string) => ({ words: [words] });

/** A song tool's order, as the agent recognises it. */
export function describeTrackProcess(opened: MusicProcessingComposer): OrderDescription {
  const { sourceTitle, sourceAudioId, sourceDuration, audio } = opened;
  // The rule for `sourceOrderId` also covers the track, whose own id is marked invisible. Likewise
  // `fileName` takes in the size of a recording.
  return describeRequest(processingRequest(opened), {
    operation: "invisible",
    // The tracks of one order have the same title.
    sourceOrderId: (orderId) => ({
      words: [sourceTitle],
      choices: sourceDuration ? [`المدة ${formatPlaybackTime(sourceDuration)}`] : [],
      files: [{ identity: `${orderId} ${sourceAudioId}` }],
    }),
    sourceAudioId: "invisible",
    fileName: () => ({
      words: [sourceTitle],
      files: audio ? [orderedRecording(audio.fileName, audio.fileSize)] : [],
    }),
    fileSize: "invisible",
    mimeType: "invisible",
    // A mode that isn't in `SEPARATION_MODES` adds no choice instead of failing.
    separationMode: (mode) => ({
      choices: SEPARATION_MODES.filter(({ id }) => id === mode).map(({ title }) => title),
    }),
    stemName: (stem) => ({ choices: [stemLabel(stem)] }),
    continueAt: (second) => ({ choices: [`من الثانية ${second}`] }),
    infillStartS: (second) => ({ choices: [`من الثانية ${second}`] }),
    infillEndS: (second) => ({ choices: [`إلى الثانية ${second}`] }),
    title: typed,
    prompt: typed,
    style: typed,
    lyrics: typed,
    fullLyrics: typed,
    tags: typed,
  });
}
