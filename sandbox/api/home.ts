/*
 * Answers with the home configuration: service switches, an exchange rate and the banner. The
 * account's announcement kind decides the banner. Its fields are spread over empty defaults, so a
 * kind names just the fields it fills, and moving the spread above the defaults would blank them.
 */
import type { Endpoints } from "../http/endpoints";
import { done, type Reply } from "../http/replies";
import { announcementOf, type AnnouncementKind } from "../state/announcements";

/**
 * Taken once when the module loads, so it stays the same from request to request.
 */
const updatedAt = new Date().toISOString();

const TEXT = "أهلًا بك في سارفو. الشحن والباقات متاحة على مدار الساعة.";

export const homeEndpoints: Endpoints = {
  "GET /api/home/config": ({ account, origin }) => {
    const { kind } = announcementOf(account);
    // The banner counts as active for each kind but "none", including "broken". The media version
    // is the kind itself, so it changes exactly when the kind does.
    return done({
      banner_active: kind === "none" ? 0 : 1,
      banner_text: "",
      banner_img: "",
      banner_link: "",
      banner_media: [],
      ...announcement(kind, `${origin}/sandbox/media`),
      banner_media_version: kind,
      telecom_active: 1,
      ym_active: 1,
      you_active: 1,
      sabafon_active: 1,
      way_active: 1,
      y4g_active: 1,
      north_enabled: 1,
      north_exchange_rate: 0.3,
      updated_at: updatedAt,
    });
  },
};

function announcement(kind: AnnouncementKind, folder: string): Reply {
  const picture = (name: string) => ({ id: name, key: name, type: "image", url: `${folder}/${name}.jpg` });
  const video = { id: "advert", key: "advert", type: "video", mimeType: "video/webm" };
  switch (kind) {
    case "several":
      return {
        banner_text: TEXT,
        banner_link: `${folder}/packages.jpg`,
        banner_media: [
          { ...picture("packages"), linkUrl: `${folder}/packages.jpg` },
          { ...video, url: `${folder}/advert.webm`, posterUrl: `${folder}/poster.jpg` },
          picture("wallet"),
        ],
      };
    case "picture":
      return { banner_img: `${folder}/wallet.jpg` };
    case "text":
      return { banner_text: TEXT };
    case "broken":
      // The video here has no posterUrl, unlike the one for "several".
      return { banner_media: [picture("missing"), { ...video, url: `${folder}/missing.webm` }] };
    case "none":
      return {};
  }
}
