/** The target's own HTTP client, looked up at every call so that a test can put another in its place. */
export const httpFetch: typeof fetch = (input, init) => fetch(input, init);
