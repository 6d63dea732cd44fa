import flags from "country-flag-emoji-polyfill/dist/TwemojiCountryFlags.woff2";
import { Asset } from "expo-asset";

/** Many browsers show two letters for the flag of a country, or nothing. */
export const FLAG_FONT: string | undefined = "CountryFlags, System";

// `expo-font` isn't used, as it would replace its whole style sheet and make every icon of the page flicker.
const style = document.createElement("style");
style.textContent = `@font-face { font-family: CountryFlags; src: url("${Asset.fromModule(flags).uri}"); unicode-range: U+1F1E6-1F1FF; }`;
document.head.append(style);
