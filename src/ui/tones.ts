import type { SVPalette } from "./theme";

export type SVTone = "neutral" | "primary" | "info" | "success" | "warning" | "danger";

/** The colour that carries a meaning, and a quiet tint of it to put behind. */
export function toneColors(tone: SVTone, colors: SVPalette): { strong: string; soft: string } {
  if (tone === "neutral") return { strong: colors.textSecondary, soft: colors.surfaceInteractive };
  return { strong: colors[tone], soft: `${colors[tone]}22` };
}
