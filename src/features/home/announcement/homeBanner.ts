import { normalizeBool } from "../../../lib/display";
import { oncePerObject } from "../../../lib/oncePerObject";
import { text } from "../../../lib/text";
import type { BannerMediaItem, HomeConfig } from "../../../services/catalogs/homeConfig";
import { normalizeExternalHttpUrl } from "../../../ui/externalAddress";

/** What the home tab announces. */
export interface HomeBanner {
  visible: boolean;
  text: string;
  /** Null where there is none that the app opens: another kind could dial a number. */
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

/** The text that a field of the configuration says; some servers write out that they have none. */
export function cleanConfigText(value: unknown): string {
  const written = text(value);
  return ["null", "undefined"].includes(written.toLowerCase()) ? "" : written;
}

/** The same configuration gives the very same banner, so that a carousel on screen stays as it is. */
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

/** An announcement in the same edition leaves the carousel on the screen as it is. */
export const withKeptMedia = (latest: HomeBanner, shown: HomeBanner): HomeBanner =>
  latest.edition === shown.edition
    ? { ...latest, media: shown.media, mediaVersion: shown.mediaVersion }
    : latest;

function legacyPicture(url: string): BannerMediaItem {
  const unknown = { key: "", posterUrl: "", linkUrl: "", mimeType: "", width: 0, height: 0, duration: 0 };
  return { ...unknown, id: "legacy-banner-image", url, type: "image" };
}
