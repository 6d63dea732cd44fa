/*
 * Holds fixed tables of the studio's tools and of the input modes of its first tool. The tool ids
 * double as tabs: AiVideoScreen passes the id of a chosen card to setActiveTab and hands the
 * active tool to its header.
 */
import type { SVIconName } from "../../../../ui";

/** Every way of making a video. */
export type VideoToolId = "text2video" | "templates" | "img2video" | "startend" | "reference";

interface ToolCard {
  id: VideoToolId;
  title: string;
  icon: SVIconName;
}

export const VIDEO_TOOL_CARDS: readonly [ToolCard, ...ToolCard[]] = [
  { id: "text2video", title: "فيو ثري Veo3", icon: "sparkles-outline" },
  { id: "templates", title: "القوالب الجاهزة", icon: "albums-outline" },
  { id: "img2video", title: "تحريك صورة واحدة", icon: "image-outline" },
  { id: "startend", title: "قبل / بعد", icon: "swap-horizontal-outline" },
  { id: "reference", title: "نفس المنتج أو الشخصية", icon: "scan-circle-outline" },
];

/**
 * The first card is also the fallback for an id that isn't in the table, so putting another card
 * in front changes what is returned then.
 */
export function getToolCard(tool: VideoToolId): ToolCard {
  return VIDEO_TOOL_CARDS.find(({ id }) => id === tool) ?? VIDEO_TOOL_CARDS[0];
}

export type VeoInputModeId = "text" | "single" | "start_end";

interface VeoInputMode {
  id: VeoInputModeId;
  title: string;
  /**
   * How many pictures the mode needs: none for a text, one to animate, two for a start and an end.
   */
  requiredImages: number;
  subtitle: string;
}

/** The sources for a video of the first tool. */
export const VEO3_INPUT_MODES: readonly [VeoInputMode, ...VeoInputMode[]] = [
  {
    id: "text",
    title: "من النص",
    requiredImages: 0,
    subtitle: "اكتب وصف الفيديو، ثم اختر الجودة ونسبة الحجم والمدة.",
  },
  {
    id: "single",
    title: "تحريك صورة",
    requiredImages: 1,
    subtitle: "ارفع صورة واحدة واكتب الحركة المطلوبة.",
  },
  {
    id: "start_end",
    title: "بداية ونهاية",
    requiredImages: 2,
    subtitle: "ارفع صورة البداية وصورة النهاية واكتب الانتقال.",
  },
];
