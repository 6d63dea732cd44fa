/*
 * Holds the styles shared by the blocks of the home tab, built from the theme's colours, sizes and
 * spacing. A block calls `createStyles` with its theme, of which only the mode is used, to choose
 * between the dark and the light sheet. Many entries are meant to be layered in a style array,
 * where the later one wins. `card`, for example, sets a border width but no colour, which
 * `telecomCard` or `musicCard` has to add, and `exploreIcon` replaces the `flex-end` alignment of
 * `cardIcon` by `center`.
 */
import { StyleSheet } from "react-native";
import { nameText, ON_FILL, row, type SVTheme, themedStyles } from "../../../ui";

/**
 * The rings share one centre, 36 from the left and 29 from the top inside the stage's border: -82
 * + 236 / 2 = 36 and -89 + 236 / 2 = 29 for the outer one, -28 + 128 / 2 = 36 and -35 + 128 / 2 =
 * 29 for the inner one. Their offsets are plain numbers, while the eye's place follows from the
 * stage's padding and `size.touch`, so a change to either means new offsets. A ring that is
 * resized must move by half the difference. The stage's `overflow: "hidden"` cuts off what lies
 * outside.
 */
const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    stage: {
      overflow: "hidden",
      paddingHorizontal: space[4],
      paddingTop: space[2],
      paddingBottom: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.xl,
      backgroundColor: colors.surface,
    },
    // Both have the eye in their middle.
    ring: {
      position: "absolute",
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
      pointerEvents: "none",
    },
    outerRing: { width: 236, height: 236, left: -82, top: -89, opacity: 0.05 },
    innerRing: { width: 128, height: 128, left: -28, top: -35, opacity: 0.09 },
    stageHead: { ...row, justifyContent: "space-between" },
    eye: { width: size.touch, height: size.touch, alignItems: "center", justifyContent: "center" },
    amountRow: { ...row, alignItems: "baseline", gap: space[2], minHeight: 48 },
    amount: { flexShrink: 1, fontSize: 38, lineHeight: 48, fontWeight: "900" },
    currency: { fontSize: 16, lineHeight: 22, fontWeight: "800" },
    accountRow: { ...row, minHeight: size.touch },

    rail: {
      ...row,
      alignItems: "stretch",
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.lg,
      backgroundColor: colors.surface,
    },
    railCell: {
      flex: 1,
      alignItems: "center",
      gap: space[2],
      paddingHorizontal: space[1],
      paddingVertical: space[3],
    },
    railDivider: { borderLeftWidth: StyleSheet.hairlineWidth, borderLeftColor: colors.lineStrong },

    cards: { ...row, alignItems: "stretch", gap: space[3] },
    card: {
      flex: 1,
      gap: space[3],
      padding: space[4],
      borderWidth: 1,
      borderRadius: radius.lg,
    },
    telecomCard: { borderColor: colors.primaryStrong, backgroundColor: colors.primaryStrong },
    musicCard: { borderColor: colors.line, backgroundColor: colors.surfaceRaised },
    cardIcon: {
      width: 40,
      height: 40,
      alignItems: "center",
      justifyContent: "center",
      alignSelf: "flex-end",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    onTelecomCard: { backgroundColor: "rgba(255, 255, 255, 0.16)" },
    cardTitle: { fontSize: 14, lineHeight: 21, fontWeight: "900" },
    cardFoot: { ...row, justifyContent: "space-between", marginTop: "auto" },
    white: { color: ON_FILL },
    fadedWhite: { color: "rgba(255, 255, 255, 0.78)" },

    section: { gap: space[2] },
    sectionHead: { ...row, justifyContent: "space-between", minHeight: 36 },
    openAll: { ...row, gap: 2, minHeight: 36, paddingLeft: space[1] },
    list: {
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.lg,
      backgroundColor: colors.surface,
    },
    empty: { ...row, justifyContent: "center", gap: space[2], minHeight: 72, padding: space[4] },
    emptyText: { flexShrink: 1 },
    operation: {
      ...row,
      gap: space[3],
      minHeight: 64,
      marginHorizontal: space[3],
      paddingVertical: space[2],
    },
    divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.line },
    status: {
      width: 36,
      height: 36,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.pill,
    },
    texts: { flex: 1, minWidth: 0 },
    operationTitle: { ...nameText, fontWeight: "800" },
    target: nameText,
    operationAmount: { fontWeight: "900" },

    explore: {
      ...row,
      gap: space[3],
      minHeight: 60,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.lg,
      backgroundColor: colors.surface,
    },
    exploreIcon: { alignSelf: "center" },
    exploreTitle: { flex: 1, fontWeight: "900" },
  }),
);

/** The one style sheet of the home tab's blocks. */
export const createStyles = (theme: SVTheme) => stylesOf(theme.mode === "dark");
