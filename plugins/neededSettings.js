/** Settings without which a build that isn't for the sandbox would send agents to placeholders or let them down. */
module.exports = [
  "EXPO_PUBLIC_WORKER_URL",
  "EXPO_PUBLIC_CONTENT_SERVER_URL",
  "EXPO_PUBLIC_SUPPORT_NUMBER",
  "EXPO_PUBLIC_CHECKOUT_PAGE",
];
