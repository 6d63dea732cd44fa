/** The font that draws the flags of countries; the phone's own does. */
export const FLAG_FONT: string | undefined = undefined;
