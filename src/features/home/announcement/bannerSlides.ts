import type { PreparedMedia } from "../../../files/remoteMedia";
import type { BannerMediaItem } from "../../../services/catalogs/homeConfig";

/** One page of the carousel, with the addresses to show: those of local copies, or else the remote ones. */
export interface BannerSlide extends BannerMediaItem {
  /** Pictures only; empty until it is known. */
  uri: string;
  /** Videos only; empty until it is known, or when there is none. */
  posterUri: string;
}

/** An item for the media cache: a picture, or the poster of a video. */
export type Preparable = Pick<BannerMediaItem, "id" | "key" | "url" | "mimeType" | "type">;
export type LocalCopy = PreparedMedia<Preparable>;

const identityOf = ({ key, id, url }: Preparable) => key || id || url;

const posterOf = ({ id, key, url, posterUrl }: BannerMediaItem): Preparable => ({
  id: `${id || key || url}:poster`,
  key: `${key || id || url}:poster`,
  url: posterUrl,
  mimeType: "image/jpeg",
  type: "image",
});

export function picturesToPrepare(media: readonly BannerMediaItem[]): Preparable[] {
  return media
    .filter(({ type, posterUrl }) => type !== "video" || posterUrl)
    .map((item) => (item.type === "video" ? posterOf(item) : item));
}

/** Adds the addresses of the local copies to the items. */
export function withLocalCopies(
  media: readonly BannerMediaItem[],
  copies: readonly LocalCopy[],
): BannerSlide[] {
  const uris = new Map(copies.map((copy) => [identityOf(copy), copy.uri]));
  return media.map((item) => ({
    ...item,
    uri: uris.get(identityOf(item)) ?? "",
    posterUri: uris.get(identityOf(posterOf(item))) ?? "",
  }));
}
