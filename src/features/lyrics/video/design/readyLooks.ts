/*
 * Offers named presets for the words' look. The form passes `look` on as a patch unchanged, so
 * picture, placement, colour and watermark must stay out of it.
 */
import type { LyricVideoOptions } from "../videoOptions";

interface ReadyLook {
  id: string;
  label: string;
  look: Pick<LyricVideoOptions, "backdrop" | "effect" | "size" | "font">;
}

/** Each changes four fields at once. */
export const READY_LOOKS: readonly ReadyLook[] = [
  {
    id: "clear",
    label: "واضح",
    look: { backdrop: "soft", effect: "karaoke", size: "medium", font: "modern" },
  },
  {
    id: "cinema",
    label: "سينمائي",
    look: { backdrop: "pill", effect: "fade", size: "large", font: "naskh" },
  },
  { id: "minimal", label: "هادئ", look: { backdrop: "none", effect: "line", size: "medium", font: "light" } },
];
