/** A browser draws the videos in the app's own page. */
export const LyricVideoPage = () => null;
