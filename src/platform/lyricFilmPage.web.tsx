/** A browser draws the films in the app's own page. */
export const LyricFilmPage = () => null;
