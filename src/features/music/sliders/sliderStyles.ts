/*
 * Builds the slider's styles from the theme's colours, corners and spacing. The track and the
 * thumb let touches through, so a finger always lands on the 40 high area around them.
 */
import { StyleSheet } from "react-native";
import { row, themedStyles } from "../../../ui";

/**
 * Width and height of the thumb. Half of it is also a negative margin, so that the thumb's centre
 * marks the value: at 0% it reaches from -10 to 10.
 */
const THUMB = 20;

export const getAiMusicCoverSvStyles = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    sliderBlock: {
      gap: space[1],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceRaised,
    },
    sliderHeader: { ...row, justifyContent: "space-between", gap: space[3] },
    sliderCopy: { flex: 1 },
    sliderLabel: { fontWeight: "800" },
    sliderHint: { color: colors.textMuted },
    sliderValue: { minWidth: 42, color: colors.primary, fontWeight: "900" },
    sliderTouch: { height: 40, justifyContent: "center" },
    // The value rises from left to right on every page.
    sliderTrack: {
      height: 7,
      overflow: "hidden",
      borderRadius: radius.pill,
      backgroundColor: colors.lineStrong,
      pointerEvents: "none",
    },
    sliderFill: { height: "100%", backgroundColor: colors.primary },
    sliderThumb: {
      position: "absolute",
      width: THUMB,
      height: THUMB,
      marginLeft: -THUMB / 2,
      borderWidth: 3,
      borderColor: colors.surface,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
      pointerEvents: "none",
    },
    sliderScale: { flexDirection: "row", justifyContent: "space-between" },
    sliderScaleText: { color: colors.textMuted },
  }),
);
