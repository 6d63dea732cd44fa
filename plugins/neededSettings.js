/**
 * Every build except one for the sandbox needs these. Without them, the app has placeholders or can't top up the
 * wallet.
 */
module.exports = [
  "EXPO_PUBLIC_WORKER_URL",
  "EXPO_PUBLIC_CONTENT_SERVER_URL",
  "EXPO_PUBLIC_SUPPORT_NUMBER",
  "EXPO_PUBLIC_CHECKOUT_PAGE",
];
