/**
 * Automatic mirroring is switched off. Rows begin at the right edge and texts are read from the right because they use
 * these styles. Spread them into a style sheet or add them to a list of styles.
 */
export const row = { flexDirection: "row-reverse", alignItems: "center" } as const;

export const rtlText = { textAlign: "right", writingDirection: "rtl" } as const;

/** Names that people chose may be Latin: they read in their own direction, so that a long one is cut at its end. */
export const nameText = { textAlign: "right", writingDirection: "auto" } as const;

/** For a text that is only a number, reference, link or phone number. */
export const ltrText = { textAlign: "left", writingDirection: "ltr" } as const;
