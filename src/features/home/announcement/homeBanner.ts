import { normalizeBool } from "../../../lib/display";
import { oncePerObject } from "../../../lib/oncePerObject";
import { text } from "../../../lib/text";
import type { BannerMediaItem, HomeConfig } from "../../../services/catalogs/homeConfig";
import { normalizeExternalHttpUrl } from "../../../ui/externalAddress";

/** The announcement on the home tab. */
export interface HomeBanner {
  visible: boolean;
  text: string;
  /** Null if there is no http or https link. The app opens no other kind, as it could dial a number. */
  link: string | null;
  media: readonly BannerMediaItem[];
  mediaVersion: string;
  /** Changes with the text, the list or its version. */
  edition: string;
}

export const NO_BANNER: HomeBanner = {
  visible: false,
  text: "",
  link: null,
  media: [],
  mediaVersion: "",
  edition: "",
};

/** The text of a configuration field. Some servers send the text "null" or "undefined" if there is none. */
export function cleanConfigText(value: unknown): string {
  const written = text(value);
  return ["null", "undefined"].includes(written.toLowerCase()) ? "" : written;
}

/** Returns the same object for the same configuration, so that a visible carousel isn't reset. */
export const readHomeBanner = oncePerObject((config: HomeConfig): HomeBanner => {
  const announced = cleanConfigText(config.banner_text);
  const picture = cleanConfigText(config.banner_img);
  const media = config.banner_media.length || !picture ? config.banner_media : [legacyPicture(picture)];
  return {
    visible: normalizeBool(config.banner_active) && (announced !== "" || media.length > 0),
    text: announced,
    link: normalizeExternalHttpUrl(cleanConfigText(config.banner_link)),
    media,
    mediaVersion: cleanConfigText(config.banner_media_version || config.updated_at),
    edition: JSON.stringify([announced, media, cleanConfigText(config.banner_media_version)]),
  };
});

/** Keeps the shown media if the edition is the same, so that a visible carousel isn't reset. */
export const withKeptMedia = (latest: HomeBanner, shown: HomeBanner): HomeBanner =>
  latest.edition === shown.edition
    ? { ...latest, media: shown.media, mediaVersion: shown.mediaVersion }
    : latest;

function legacyPicture(url: string): BannerMediaItem {
  const unknown = { key: "", posterUrl: "", linkUrl: "", mimeType: "", width: 0, height: 0, duration: 0 };
  return { ...unknown, id: "legacy-banner-image", url, type: "image" };
}
