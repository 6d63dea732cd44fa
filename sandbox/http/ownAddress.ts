/** The server's address, for links to its own pages. */
export const ownAddress = { origin: "" };
