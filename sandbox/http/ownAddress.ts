/** Where the server listens, for the addresses of its own pages. */
export const ownAddress = { origin: "" };
