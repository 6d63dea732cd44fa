import { bidiName } from "../../../lib/display";
import type { OrderDescription, OrderedFile } from "../../../services/orderDescription";
import type { OrderedWorkProps } from "./controls/OrderedWork";
import { shortened } from "./orderName";
import type { PickedImage } from "./pickedImage";

/** Exclusions, a style and a name fit on two lines, and "the same but faster" is still told apart. */
const MAX_CHOICE_CHARS = 30;
const MAX_NAME_CHARS = 20;

/**
 * What is shown beside the price: choices and names on one line, the last text on the next. With large fonts, the end of the
 * line is cut off, and there a name is still recognised.
 */
export function orderedWork({ words, choices, files }: OrderDescription): OrderedWorkProps {
  const names = words.slice(0, -1).map((name) => bidiName(shortened(name, MAX_NAME_CHARS)));
  // Without names, a long wish can have the whole line.
  const maxChars = names.length ? MAX_CHOICE_CHARS : Infinity;
  const settings = choices.map((choice) => bidiName(shortened(choice, maxChars)));
  return {
    pictures: files.flatMap(({ uri }) => uri ?? []),
    texts: [[...settings, ...names].join(" · "), words.at(-1) ?? ""].filter(Boolean),
  };
}

/** A photo without a size keeps its address, as nothing else identifies it. */
export const orderedPhoto = (photo: Omit<PickedImage, "fileName" | "mimeType">): OrderedFile => ({
  identity: photo.fileSize ? `${photo.width ?? 0}x${photo.height ?? 0} ${photo.fileSize}` : photo.uri,
  uri: photo.uri,
});

export const orderedRecording = (fileName: string, fileSize: number): OrderedFile => ({
  identity: `${fileName} ${fileSize}`,
});
