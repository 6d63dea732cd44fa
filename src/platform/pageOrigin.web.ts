/** The server of the page. The sandbox server serves the app and its API from the same address. */
export const pageOrigin: string | null = window.location.origin;
