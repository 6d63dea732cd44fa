import { firstText } from "../../lib/text";
import { songInForm } from "./form/songInForm";
import type { MusicCoverDraft } from "./form/musicDraft";
import { isComposition } from "./form/musicForm";
import type { MusicCoverRequest } from "./form/musicRequest";
import type { MusicOperation, MusicOrder } from "./replies/musicOrders";
import type { MusicSourceAudio } from "./source/musicSource";

/**
 * Where a song's title comes from:
 *
 * | title                          | rule                                                                         |
 * | ------------------------------ | ---------------------------------------------------------------------------- |
 * | in the form, and in its order  | a composition has the title that was typed last, a cover only one that was   |
 * |                                | typed for its recording                                                      |
 * | after a recording was chosen   | no title is deleted, but the cover only shows and sends its own              |
 * | of a new order, in the library | the sent title, else the recording's name                                    |
 * | of an order in the history     | the server's title; the recording's name replaces a generic one              |
 */

const OPERATION_TITLES: Readonly<Record<MusicOperation, string>> = {
  cover: "كوفر أغنية",
  generate: "تأليف أغنية",
  replace: "تعديل مقطع",
  extend: "تمديد أغنية",
  lyrics_timing: "فيديو كلمات",
  wav: "تحويل WAV",
  separation: "فصل المسارات",
};
/** The server uses these for orders without a title. */
const GENERIC_TITLES = [OPERATION_TITLES.cover, "كوفر الأغنية", "كوفر أغنية AI"];
const KIND_TITLES = [...GENERIC_TITLES, ...Object.values(OPERATION_TITLES)];
/** The tracks of one order can have a suffix, as in "كوفر أغنية (نسخة ثانية)". */
const GENERIC_TITLE = new RegExp(`^(?:${KIND_TITLES.join("|")})(?=$| ?[(\\d])`);

export const operationTitle = (operation: MusicOperation): string => OPERATION_TITLES[operation];

/** A cover's title is only shown in its options, so nobody would notice that of another customer's song. */
export function titleInForm(draft: MusicCoverDraft): string {
  const isOwn = isComposition(draft) || draft.titleOf === songInForm(draft);
  return isOwn ? draft.title : "";
}

/** Returns the name of a recording as a title. */
export const recordingTitle = (fileName: string): string => fileName.replace(/\.[a-z\d]{2,4}$/i, "").trim();

/** `title` is shown in the library until the server lists the order, `name` in questions and notices. */
export function titlesOfNewOrder(
  { title, lyrics, style }: MusicCoverRequest,
  recording: Pick<MusicSourceAudio, "fileName"> | null,
) {
  const recordingName = recordingTitle(recording?.fileName ?? "");
  // Two covers often have the same title.
  return { title: title ?? recordingName, name: firstText(recordingName, title, lyrics, style) };
}

/** `sentOperation` is the server's word for the operation, which the app may not know. */
export function listedTitle(title: string, operation: MusicOperation, sentOperation: unknown): string {
  const isUsable = sentOperation === "cover" || !GENERIC_TITLES.includes(title);
  return (isUsable && title) || operationTitle(operation);
}

/** `index`: the track's place in a list. */
export const trackTitle = (title: string, index?: number): string =>
  title || (index === undefined ? "النتيجة" : `النتيجة ${index + 1}`);

/** Orders with a generic title, and their tracks, get the name of their recording or song. */
export function withNames(history: readonly MusicOrder[]): MusicOrder[] {
  const sourceOf = ({ sourceOrderId }: MusicOrder) =>
    history.find(({ orderId }) => orderId !== "" && orderId === sourceOrderId);
  const ownName = ({ title, originalUploadName }: MusicOrder) =>
    withOwnName(title, recordingTitle(originalUploadName));

  return history.map((order) => {
    const source = sourceOf(order);
    const name = recordingTitle(order.originalUploadName) || (source ? ownName(source) : "");
    const tracks = order.tracks.map((track) => ({ ...track, title: withOwnName(track.title, name) }));
    return { ...order, title: withOwnName(order.title, name), tracks };
  });
}

const withOwnName = (title: string, name: string): string =>
  title.replace(GENERIC_TITLE, (generic) => name || generic);
