const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push("woff2");

// Build settings and the way to a page's file are written into the scripts: those built with other settings, or in
// another folder, must not be taken from the cache that all builds on a machine share.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = JSON.stringify([__dirname, ...settings.sort()]);

module.exports = config;
