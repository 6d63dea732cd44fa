import { webAddress } from "../../../../lib/addresses";

/** Networks whose every page has many addresses: for the browser, the phone, the person who shared it. */
const NETWORK =
  /(^|\.)(instagram\.com|facebook\.com|fb\.(com|me|watch)|tiktok\.com|youtube\.com|youtu\.be|x\.com|twitter\.com|t\.me|telegram\.(me|dog)|snapchat\.com|whatsapp\.com|wa\.me|threads\.(com|net))$/;

/** In a query they name a post of the page that the path names. */
const POST_IN_QUERY = ["story_fbid", "multi_permalinks", "story_media_id", "lb"];

/** Screens of a network that show whatever their query names, and what names it there, the most exact first. */
const NAMELESS_SCREEN =
  /(^|\/)([\w-]+\.php|watch(\/live)?|playlist|photo|media\/set|send|login|intent\/\w+)?$/;
const SHOWN = ["fbid", "set", "id", "v", "list", "phone", "screen_name", "u", "next"];

const POST_WORDS =
  "p|r|v|tv|reels?|videos?|photos?|posts?|permalink|status|shorts|live|embed|spotlight|stories|people";

/** A post has a code of its own, which stands behind such a word; what follows it shows the post in another way. */
const POST_CODE = new RegExp(`(?:^|/)(?:${POST_WORDS})/(?:.*/)?([^/]*[\\dA-Z][^/]*)`);

/** Words around a page's name, and the tabs of a page. */
const AROUND_NAME = new RegExp(
  `^(${POST_WORDS}|about|add|c|channel|community|featured|followers|following|groups|i|joinchat|media|playlists|s|share|streams|t|tagged|user)$`,
);

/** Added to any address by whoever shares or advertises it. */
const TRACKING = /^(utm_.*|.*clid|igsh\w*|si|ref|source|share\w*|_\w*)$/;

/**
 * What a person would call the same page or post, however its address is written: one service is only sold on one
 * network, so a bare name is enough. Letters of either case count as one, as no two codes differ in that alone.
 */
export function pageIdentity(link: string): string {
  const written = link.replace(/[\u200b-\u200f\u202a-\u202e\u2066-\u2069\ufeff]/g, "").trim();
  const shared = /https?:\/\/\S+/i.exec(written)?.[0];
  const isName = !shared && !written.includes("/");
  const address = isName ? "" : webAddress(shared ?? `https://${written}`, 4096, ["http:", "https:"]);
  const page = address ? addressedPage(new URL(address)) : written;
  return page
    .toLowerCase()
    .replace(/\s+/g, "")
    .replace(/^(www\.|[@+])/, "");
}

function addressedPage({ hostname, pathname, search, searchParams, hash }: URL): string {
  const path = pathname.replace(/^\/+|\/+$/g, "");
  if (!NETWORK.test(hostname)) {
    const query = [...searchParams].filter(([name]) => !TRACKING.test(name)).map((entry) => entry.join("="));
    // Sites of one document name their pages behind the "#".
    const route = /^#[!/@-]/.test(hash) ? hash : "";
    return [hostname.replace(/^(www|m)\./, ""), path, ...query.sort(), route].filter(Boolean).join("/");
  }
  const isNameless = NAMELESS_SCREEN.test(path);
  const inQuery = [...POST_IN_QUERY, ...(isNameless ? SHOWN : [])]
    .map((name) => searchParams.get(name))
    .find(Boolean);
  if (inQuery) return inQuery;
  if (isNameless) return `${hostname}/${path}${search}`;
  const plain = path.replace(/\/(photo|video)\/\d{1,2}$|\.html$/, "");
  const names = plain.split("/").filter((part) => !AROUND_NAME.test(part));
  return POST_CODE.exec(plain)?.[1] ?? (names.join("/") || plain);
}
