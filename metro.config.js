const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push("woff2");

// All builds on a machine share Metro's cache. The JavaScript bundle contains the build settings and paths of files, so
// a build with other settings, or in another folder, needs another cache version.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = JSON.stringify([__dirname, ...settings.sort()]);

module.exports = config;
