import flags from "country-flag-emoji-polyfill/dist/TwemojiCountryFlags.woff2";
import { loadAsync } from "expo-font";

/** Many browsers show two letters for the flag of a country, or nothing. */
export const FLAG_FONT: string | undefined = "CountryFlags";

loadAsync({ [FLAG_FONT]: flags }).catch(() => undefined);
