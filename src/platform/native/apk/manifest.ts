import { viewOf } from "./apkFile";

export interface ApkManifest {
  applicationId: string;
  versionCode: number;
}

const CHUNK_HEADER_SIZE = 8;
const STRINGS = 0x0001;
const ATTRIBUTE_IDS = 0x0180;
const ELEMENT = 0x0102;

const UTF8 = 0x0100;
/** Android's id for `android:versionCode`. The manifest may lack the attribute's name. */
const VERSION_CODE_ID = 0x0101021b;
const NO_NAMESPACE = 0xffffffff;

/**
 * Reads the first element of a manifest in Android's binary form. Throws if Android might read another application id,
 * as a foreign app could then look like an update of this one.
 */
export function readManifest(bytes: Uint8Array): ApkManifest {
  const view = viewOf(bytes);
  let textAt: ((index: number) => string) | undefined;
  let idOf = (_index: number) => 0;
  let next = view.getUint16(2, true);
  while (next < bytes.length) {
    const chunk = next;
    next += Math.max(CHUNK_HEADER_SIZE, view.getUint32(chunk + 4, true));
    const body = chunk + view.getUint16(chunk + 2, true);
    const kind = view.getUint16(chunk, true);
    if (kind === STRINGS) {
      if (textAt) throw new Error("The manifest has two lists of texts.");
      textAt = (index) => readString(view, chunk, index);
    }
    if (kind === ATTRIBUTE_IDS) {
      const count = (next - body) / 4;
      idOf = (index) => (index < count ? view.getUint32(body + 4 * index, true) : 0);
    }
    if (kind === ELEMENT && textAt) return readAttributes(view, body, textAt, idOf);
  }
  throw new Error("The manifest is empty.");
}

function readAttributes(
  view: DataView,
  element: number,
  textAt: (index: number) => string,
  idOf: (index: number) => number,
): ApkManifest {
  const first = element + view.getUint16(element + 8, true);
  const size = view.getUint16(element + 10, true);
  const attributes = Array.from({ length: view.getUint16(element + 12, true) }, (_, index) => {
    const field = (offset: number) => view.getUint32(first + index * size + offset, true);
    return { namespace: field(0), name: field(4), written: field(8), value: field(16) };
  });
  const [id, another] = attributes.filter(({ name }) => textAt(name) === "package");
  if (id?.namespace !== NO_NAMESPACE || another) throw new Error("The application id is unclear.");
  const versionCode = attributes.find(({ name }) => idOf(name) === VERSION_CODE_ID);
  return { applicationId: textAt(id.written), versionCode: versionCode?.value ?? 0 };
}

/** Only for short texts in Latin letters. No others are read here. */
function readString(view: DataView, chunk: number, index: number): string {
  const isUtf8 = (view.getUint32(chunk + 16, true) & UTF8) !== 0;
  const offset = view.getUint32(chunk + view.getUint16(chunk + 2, true) + 4 * index, true);
  const start = chunk + view.getUint32(chunk + 20, true) + offset;
  const length = isUtf8 ? view.getUint8(start) : view.getUint16(start, true);
  // In UTF-8, there is a second length, in bytes, after the one in letters. Long texts have longer lengths.
  const isShortLatin = length < 0x80 && (!isUtf8 || view.getUint8(start + 1) === length);
  if (!isShortLatin) throw new Error("The manifest has an unexpected text.");
  const letters = Array.from({ length }, (_, letter) =>
    isUtf8 ? view.getUint8(start + 2 + letter) : view.getUint16(start + 2 + 2 * letter, true),
  );
  return String.fromCharCode(...letters);
}
