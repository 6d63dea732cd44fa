/*
 * Builds the style sheet of the announcement carousel from the theme. Some entries only adjust
 * another one in a style array: `attached` squares the top corners of `carousel`, and
 * `dotSelected` widens a `dot` from 6 to 18 but keeps its height. Shade, counter, stand-by and
 * poster layers ignore touches, while `dotsLine` and `centre` pass on those that miss their
 * children, so the page below can still be swiped or pressed. `step` starts at half the carousel's
 * height and moves up by 17, half of its own 34, to sit in the middle; change both numbers
 * together.
 */
import { StyleSheet } from "react-native";
import { makeStyles, ON_FILL, row, SHADOW } from "../../../ui";

/** The background of texts and buttons on a picture, which may have any colour. */
const GLASS = "rgba(7, 9, 20, 0.62)";
/**
 * The border of `badge`. It is a translucent white instead of a theme colour, because the badge
 * lies on a picture that stays the same in light and dark mode.
 */
const FAINT_LINE = "rgba(255, 255, 255, 0.18)";

/**
 * `carousel` clips its pages to this radius through `overflow: "hidden"`. With `attached` on top,
 * the two upper corners become 0 and only the lower two keep 21, so the carousel can join a block
 * above it.
 */
export const BANNER_RADIUS = 21;

/** The carousel's pages with their posters, badges and controls. */
export const useBannerStyles = makeStyles(({ colors, elevation, radius, space, type }) =>
  StyleSheet.create({
    carousel: {
      width: "100%",
      aspectRatio: 16 / 9,
      minHeight: 160,
      overflow: "hidden",
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: BANNER_RADIUS,
      backgroundColor: colors.surfaceInteractive,
      shadowColor: SHADOW,
      ...elevation.low,
    },
    attached: { borderTopWidth: 0, borderTopLeftRadius: 0, borderTopRightRadius: 0 },
    pages: { flex: 1 },
    page: { height: "100%", overflow: "hidden" },
    fill: { ...StyleSheet.absoluteFill, width: "100%", height: "100%" },

    shade: { position: "absolute", left: 0, right: 0, bottom: 0, height: 44, pointerEvents: "none" },
    shadeStep: { flex: 1, backgroundColor: SHADOW },

    link: {
      position: "absolute",
      top: space[2],
      right: space[2],
      minHeight: 28,
      justifyContent: "center",
      paddingHorizontal: space[3],
      borderRadius: radius.pill,
      backgroundColor: GLASS,
    },
    onGlass: { ...type.label, color: ON_FILL },

    counter: {
      position: "absolute",
      top: space[2],
      left: space[2],
      minHeight: 24,
      justifyContent: "center",
      paddingHorizontal: space[2],
      borderRadius: radius.pill,
      backgroundColor: GLASS,
      pointerEvents: "none",
    },

    dotsLine: {
      position: "absolute",
      left: 0,
      right: 0,
      bottom: space[2],
      alignItems: "center",
      pointerEvents: "box-none",
    },
    dots: {
      flexDirection: "row",
      alignItems: "center",
      gap: 6,
      height: 18,
      paddingHorizontal: space[2],
      borderRadius: radius.pill,
      backgroundColor: GLASS,
    },
    dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: "rgba(255, 255, 255, 0.46)" },
    dotSelected: { width: 18, backgroundColor: ON_FILL },

    step: { position: "absolute", top: "50%", width: 34, height: 34, marginTop: -17 },
    previous: { left: space[2] },
    next: { right: space[2] },
    stepButton: {
      flex: 1,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.pill,
      backgroundColor: GLASS,
    },

    standBy: {
      ...StyleSheet.absoluteFill,
      backgroundColor: colors.surfaceInteractive,
      pointerEvents: "none",
    },
    poster: { ...StyleSheet.absoluteFill, overflow: "hidden", pointerEvents: "none" },
    backdrop: {
      ...StyleSheet.absoluteFill,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: colors.primarySoft,
    },
    backdropIcon: { color: colors.primary },
    circle: {
      position: "absolute",
      borderRadius: radius.pill,
      borderWidth: 1,
      borderColor: colors.lineStrong,
    },
    largeCircle: { width: 260, height: 260, left: -70, top: -60 },
    smallCircle: { width: 170, height: 170, right: -40, bottom: -60 },
    tint: { ...StyleSheet.absoluteFill, backgroundColor: SHADOW, opacity: 0.14 },
    posterLabel: {
      ...row,
      position: "absolute",
      left: space[2],
      bottom: space[2],
      gap: space[1],
      minHeight: 24,
      paddingHorizontal: space[2],
      borderRadius: radius.pill,
      backgroundColor: GLASS,
    },

    centre: {
      ...StyleSheet.absoluteFill,
      alignItems: "center",
      justifyContent: "center",
      pointerEvents: "box-none",
    },
    badge: {
      width: 44,
      height: 44,
      alignItems: "center",
      justifyContent: "center",
      borderWidth: 1,
      borderColor: FAINT_LINE,
      borderRadius: radius.pill,
      backgroundColor: GLASS,
    },
    playButton: { width: 58, height: 58 },
    corner: { position: "absolute", right: space[2], bottom: space[2], width: 36, height: 36 },
  }),
);

/**
 * Derived from the hook's result, so a style added or renamed above changes this type too, and no
 * second list has to be kept in step. `typeof` is only a type query here and doesn't call the
 * hook.
 */
export type BannerStyles = ReturnType<typeof useBannerStyles>;
