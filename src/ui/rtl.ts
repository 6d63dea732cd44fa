/**
 * The platform never mirrors anything by itself. Rows begin at the right edge and texts read from the right
 * because they take these styles (spread into a style sheet or put in a style list).
 */
export const row = { flexDirection: "row-reverse", alignItems: "center" } as const;

export const rtlText = { textAlign: "right", writingDirection: "rtl" } as const;

/** Names that people chose may be Latin: they read in their own direction, so that a long one is cut at its end. */
export const nameText = { textAlign: "right", writingDirection: "auto" } as const;

/** Numbers, references, links and phone numbers standing alone. */
export const ltrText = { textAlign: "left", writingDirection: "ltr" } as const;
