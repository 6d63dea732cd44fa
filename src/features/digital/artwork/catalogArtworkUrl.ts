import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { acceptsAddress, buildSettings } from "../../../platform/buildSettings";

/** The content server's folders with the pictures of each kind of catalogue entry. */
const FOLDERS = {
  games: "games/[a-z0-9_-]+",
  chat: "chat/[a-z0-9_-]+",
  ozmostore: "ozmostore/[A-Za-z0-9:_-]{1,80}",
};

const PICTURE = "\\d{13}-[0-9a-f-]{36}\\.(jpg|png|webp)";
const EVERY_KIND = Object.keys(FOLDERS) as ArtworkKind[];

type ArtworkKind = keyof typeof FOLDERS;

/** The address of the catalogue entry's picture; empty if it has none that the app may load. */
export function catalogArtworkUrl(item: object | null | undefined, kinds = EVERY_KIND): string {
  const address = text(asRecord(item).artworkUrl);
  if (!acceptsAddress(address)) return "";
  const { href, pathname } = new URL(address);
  const folders = kinds.map((kind) => FOLDERS[kind]).join("|");
  // The whole address is compared, so that it has neither credentials nor a query or fragment.
  const isOurs = href === new URL(buildSettings.contentServerUrl).origin + pathname;
  return isOurs && new RegExp(`^/digital-catalog/(${folders})/${PICTURE}$`).test(pathname) ? href : "";
}
