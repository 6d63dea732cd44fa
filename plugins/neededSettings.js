/** Needed by every build except one for the sandbox. Without them the app has placeholders, or no top-ups. */
module.exports = [
  "EXPO_PUBLIC_WORKER_URL",
  "EXPO_PUBLIC_CONTENT_SERVER_URL",
  "EXPO_PUBLIC_SUPPORT_NUMBER",
  "EXPO_PUBLIC_CHECKOUT_PAGE",
];
