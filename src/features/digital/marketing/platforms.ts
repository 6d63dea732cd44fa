/*
 * Picks an icon and an accent colour for a category by looking for known words in its joined
 * `icon`, `slug` and `name`, with a generic share icon as the fallback.
 */
import type { SVIconName } from "../../../ui";
import { foldArabic } from "../foldArabic";
import type { SmmCategory } from "./catalog";

interface PlatformMeta {
  icon: SVIconName;
  accent: string;
}

/**
 * The first matching entry wins, so order matters for a text that names two platforms. The words
 * are compared unfolded with folded text, so a new one must be written as `foldArabic` would leave
 * it.
 */
const PLATFORMS: readonly (PlatformMeta & { words: readonly string[] })[] = [
  { words: ["instagram", "انست"], icon: "logo-instagram", accent: "#E1306C" },
  { words: ["facebook", "فيس"], icon: "logo-facebook", accent: "#1877F2" },
  { words: ["youtube", "يوتيوب"], icon: "logo-youtube", accent: "#FF3B30" },
  { words: ["telegram", "تلجرام", "تليجرام"], icon: "paper-plane", accent: "#229ED9" },
  { words: ["tiktok", "تيك"], icon: "musical-notes", accent: "#8B5CF6" },
  { words: ["twitter", "تويتر"], icon: "logo-twitter", accent: "#64748B" },
  { words: ["snap", "سناب"], icon: "logo-snapchat", accent: "#D4A900" },
  { words: ["whatsapp", "واتس"], icon: "logo-whatsapp", accent: "#22A06B" },
];

const OTHER: PlatformMeta = { icon: "share-social", accent: "#6D63E8" };

export function getSmmPlatformMeta(category?: Partial<SmmCategory> | null): PlatformMeta {
  const { icon = "", slug = "", name = "" } = category ?? {};
  const names = foldArabic([icon, slug, name].join(" "));
  const known = PLATFORMS.find(({ words }) => words.some((word) => names.includes(word)));
  return known ? { icon: known.icon, accent: known.accent } : OTHER;
}
