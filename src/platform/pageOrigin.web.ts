/** Where the page came from; the sandbox server serves the app and its API from one address. */
export const pageOrigin: string | null = window.location.origin;
