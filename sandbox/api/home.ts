import type { Endpoints } from "../http/endpoints";
import { done } from "../http/replies";

const updatedAt = new Date().toISOString();

export const homeEndpoints: Endpoints = {
  "GET /api/home/config": () =>
    done({
      banner_active: 1,
      banner_text: "أهلًا بك في سارفو. الشحن والباقات متاحة على مدار الساعة.",
      banner_img: "",
      banner_link: "",
      banner_media: [],
      banner_media_version: "1",
      telecom_active: 1,
      ym_active: 1,
      you_active: 1,
      sabafon_active: 1,
      way_active: 1,
      y4g_active: 1,
      north_enabled: 1,
      north_exchange_rate: 0.3,
      updated_at: updatedAt,
    }),
};
