/*
 * Turns the theme into the styles of a side drawer: an overlay layer, the panel on it, and in the
 * panel a header, a profile with its balance, menu rows, shortcuts and a footer. `makeStyles`
 * passes the theme's values to the callback and gives back a hook, so a component calls
 * `useDrawerStyles` while it renders. `activeRow` and `activeLabel` hold only what differs for the
 * active entry, so they have to be laid over `menuRow` and `menuLabel`.
 */
import { StyleSheet } from "react-native";
import { nameText, ON_FILL, row, rtlText, makeStyles } from "../../ui";

/**
 * Later keys win in these objects, so `color` and other overrides must stay below the spreads.
 * `avatar` and `picture` share the size of 50 and the radius, so either can fill the spot without
 * moving the names beside it. `menu` hides its overflow because the square background of an
 * `activeRow` at the top or bottom would otherwise cover the rounded corners. `balance` may
 * shrink, so a long amount gives way instead of pushing out its label.
 */
export const useDrawerStyles = makeStyles(({ colors, type, space, radius, size }) =>
  StyleSheet.create({
    layer: { flex: 1, alignItems: "flex-end", backgroundColor: colors.overlay },
    panel: { flex: 1, paddingHorizontal: space[3], backgroundColor: colors.canvas },

    header: { ...row, justifyContent: "space-between", minHeight: size.topBar },
    brand: { ...row, gap: space[2] },
    brandName: { ...type.section, color: colors.text },
    brandMark: {
      width: 32,
      height: 32,
      borderRadius: radius.sm,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: colors.primary,
    },
    brandLetters: { ...type.label, color: ON_FILL },

    body: { flex: 1 },
    content: { paddingVertical: space[2], gap: space[2] },
    sectionTitle: { ...type.label, ...rtlText, color: colors.textMuted, marginTop: space[2] },

    profile: { padding: space[3], gap: space[3], borderRadius: radius.lg, backgroundColor: colors.surface },
    profileRow: { ...row, gap: space[3] },
    avatar: {
      width: 50,
      height: 50,
      borderRadius: radius.md,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: colors.primarySoft,
    },
    picture: { width: 50, height: 50, borderRadius: radius.md },
    initials: { ...type.section, color: colors.primary, paddingHorizontal: 4 },
    names: { flex: 1 },
    name: { ...type.section, ...nameText, color: colors.text },
    phone: { ...type.label, ...rtlText, color: colors.textMuted },
    balanceRow: { ...row, justifyContent: "space-between", gap: space[3] },
    balanceLabel: { ...type.label, color: colors.textMuted, writingDirection: "rtl" },
    balance: { ...type.title, flexShrink: 1, color: colors.text, writingDirection: "rtl" },

    menu: { borderRadius: radius.lg, overflow: "hidden", backgroundColor: colors.surface },
    menuRow: { ...row, gap: space[3], minHeight: 48, paddingHorizontal: space[3] },
    divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.line },
    activeRow: { backgroundColor: colors.primarySoft },
    menuLabel: { ...type.body, ...rtlText, flex: 1, color: colors.text },
    activeLabel: { fontWeight: "900" },
    dot: { width: 7, height: 7, borderRadius: radius.pill, backgroundColor: colors.primary },

    shortcuts: { ...row, gap: space[2] },
    shortcut: {
      flex: 1,
      minHeight: 64,
      alignItems: "center",
      justifyContent: "center",
      gap: space[1],
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    shortcutLabel: { ...type.label, color: colors.textSecondary },
    updateRow: { borderRadius: radius.md, backgroundColor: colors.surface },

    footer: { ...row, gap: space[2], paddingTop: space[2] },
    footerButton: {
      ...row,
      flex: 1,
      justifyContent: "center",
      gap: space[2],
      minHeight: size.button,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    footerLabel: { ...type.body, fontWeight: "800" },
  }),
);
