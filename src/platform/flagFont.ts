/** The font for the flags of countries. The phone's own font has them. */
export const FLAG_FONT: string | undefined = undefined;
